/*
 * Reads and writes the text form of messages. Reading stays one word ahead: _next is that word,
 * _rest the text after it, and _outer the texts to go back to when _rest runs out. Definitions,
 * includes and table rows work by putting another text in front, so callers of take() see one
 * stream of words, which ends with an empty one. Words and parts are views, so the strings in
 * _included must stay where they are while it grows.
 */
#include "proto/runtime/Text.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <concepts>
#include <filesystem>
#include <fstream>
#include <limits>
#include <utility>

namespace proto {
namespace {

// Signs and the point are included so that -1.5e+3 is a single word, while characters such as { or
// * each make a word of their own.
bool isWordPart(char character) {
    return std::isalnum(static_cast<unsigned char>(character)) ||
           std::string_view("_$.+-").find(character) != std::string_view::npos;
}

constexpr std::string_view escapes = "nrt\"'\\";
constexpr std::string_view escaped = "\n\r\t\"'\\";

} // namespace

TextInput::TextInput(std::string_view text, std::string_view file)
    : _included{std::string(file)}, _rest{text, 1, _included.front()} {
    take();
}

std::string_view TextInput::take() {
    const std::string_view taken = _next;
    // Blanks are skipped before the new word but not after it, so _rest.line is still the line of
    // _next when fail() or a caller needs it.
    skipBlanks();
    while (_rest.text.empty() && !_outer.empty()) {
        _rest = _outer.back();
        _outer.pop_back();
        skipBlanks();
    }
    _next = scan();
    return taken;
}

bool TextInput::take(std::string_view word) {
    const bool isNext = _next == word;
    if (isNext)
        take();
    return isNext;
}

void TextInput::expect(std::string_view word) {
    if (!take(word))
        fail(fmt::format("'{}' expected, not {}", word, _next.empty() ? "the end" : fmt::format("'{}'", _next)));
}

void TextInput::skipBlanks() {
    auto& [text, line, file] = _rest;
    while (!text.empty()) {
        if (text.front() == '#') {
            text.remove_prefix(std::min(text.find('\n'), text.size()));
        } else if (std::isspace(static_cast<unsigned char>(text.front()))) {
            line += text.front() == '\n';
            text.remove_prefix(1);
        } else {
            return;
        }
    }
}

std::string_view TextInput::scan() {
    std::string_view& text = _rest.text;
    std::size_t size = std::min<std::size_t>(text.size(), 1);
    if (text.starts_with('"') || text.starts_with('\'')) {
        // A backslash takes the next character along, so an escaped quote doesn't close the text.
        // That step can lead past the end, hence the >= below.
        while (size < text.size() && text[size] != text.front() && text[size] != '\n')
            size += text[size] == '\\' ? 2 : 1;
        if (size >= text.size() || text[size] == '\n')
            fail("a text without its closing quote");
        ++size;
    } else if (size && isWordPart(text.front())) {
        size = std::find_if_not(text.begin(), text.end(), isWordPart) - text.begin();
    }
    const std::string_view word = text.substr(0, size);
    text.remove_prefix(size);
    return word;
}

bool TextInput::takeDefinition() {
    if (!take("define"))
        return false;
    const std::string_view name = take();
    _definitions[name] = scanBlock();
    take();
    return true;
}

// Wants _next at the opening brace and leaves it at the matching closing one, which the caller
// takes. In { a { b } } the inner pair raises depth to 1 and back to 0. Nothing is expanded here:
// names in the block get their meaning when it is used.
TextInput::Part TextInput::scanBlock() {
    Part block = _rest;
    expect("{");
    for (int depth = 0; depth > 0 || _next != "}"; take()) {
        if (_next.empty())
            expect("}");
        depth += (_next == "{") - (_next == "}");
    }
    block.text = {block.text.data(), _next.data()};
    return block;
}

bool TextInput::takeEach() {
    if (!take("each"))
        return false;
    const std::string_view column = take();
    expect("in");
    const auto table = _definitions.find(_next);
    if (table == _definitions.end())
        fail(fmt::format("there is no table '{}'", _next));
    take();
    const Part block = scanBlock();
    const std::vector<Part> rows = fillIn(table->second, column, block);
    // _next is still the closing brace here. What follows it waits below the rows, which are
    // pushed in reverse because the last one in is read first. The empty _rest sends take()
    // straight to the first row.
    _outer.push_back(std::exchange(_rest, {}));
    _outer.insert(_outer.end(), rows.rbegin(), rows.rend());
    take();
    return true;
}

// The first line with words names the columns, and a later row becomes definitions of its cells,
// followed by the block. With the columns id and price, the row "a 5" gives "define id { a }
// define price { 5 }". Cells beyond the last column are dropped, and a row too short to reach the
// wanted column leaves out the block.
std::vector<TextInput::Part> TextInput::fillIn(Part table, std::string_view column, const Part& block) {
    std::vector<Part> parts;
    std::vector<std::string_view> columns;
    for (; !table.text.empty(); ++table.line) {
        const std::string_view line = table.text.substr(0, table.text.find('\n'));
        table.text.remove_prefix(std::min(line.size() + 1, table.text.size()));
        std::vector<std::string_view> words;
        for (TextInput row(line, table.file); !row.next().empty();)
            words.push_back(row.take());
        if (words.empty())
            continue;
        if (columns.empty()) {
            columns = words;
        } else if (words.front() == "define") {
            parts.push_back({line, table.line, table.file});
        } else {
            std::string& cells = _included.emplace_back();
            for (std::size_t place = 0; place < std::min(words.size(), columns.size()); ++place)
                cells += fmt::format("define {} {{ {} }} ", columns[place], words[place]);
            parts.push_back({cells, table.line, table.file});
            if (std::ranges::find(columns, column) - columns.begin() < std::ssize(words))
                parts.push_back(block);
        }
    }
    return parts;
}

bool TextInput::takeInclude() {
    if (!take("include"))
        return false;
    const std::string_view name = _next.size() < 2 ? _next : _next.substr(1, _next.size() - 2);
    // Relative to the file that has the include: ../b.txt in conf/a.txt is b.txt. The path is kept
    // because parts only view the name of their file.
    const std::string& path =
        _included.emplace_back(std::filesystem::path(_rest.file).replace_filename(name).lexically_normal().string());
    std::ifstream file(path, std::ios::binary);
    if (!file)
        fail(fmt::format("can't read {}", path));
    const std::string& text =
        _included.emplace_back(std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>());
    enter({text, 1, path});
    return true;
}

// Puts the first word of a definition in place of its name. That word may be a defined name again,
// so callers repeat this until it returns false.
bool TextInput::expand() {
    const auto definition = _definitions.find(_next);
    if (definition == _definitions.end())
        return false;
    enter(definition->second);
    return true;
}

void TextInput::enter(Part part) {
    // The rows of a table wait here, too.
    constexpr std::size_t most = 10'000;
    // A name defined by itself, or a file that includes itself, would add a part each time without
    // end.
    if (_outer.size() >= most)
        fail(fmt::format("'{}' stands for itself", _next));
    _outer.push_back(std::exchange(_rest, part));
    take();
}

std::string TextInput::takeQuoted() {
    while (expand()) {
    }
    // A bare number does for a text, too: 5 * 50 gives "250". takeNumber() has already told of the
    // value.
    if (!_next.empty() && std::isdigit(static_cast<unsigned char>(_next.front()))) {
        std::int64_t number = 0;
        takeNumber(number);
        return fmt::to_string(number);
    }
    if (!_next.starts_with('"') && !_next.starts_with('\''))
        fail(fmt::format("a text in quotes expected, not '{}'", _next));
    const Part place = _rest;
    std::string text;
    for (std::size_t i = 1; i + 1 < _next.size(); ++i) {
        if (_next[i] != '\\') {
            text += _next[i];
            continue;
        }
        const std::size_t escape = escapes.find(_next[++i]);
        if (escape != std::string_view::npos) {
            text += escaped[escape];
            continue;
        }
        // Up to three octal digits, so \101 is A. Above \377 the value no longer fits an unsigned
        // char, which is an error.
        unsigned char code = 0;
        const auto [end, error] = std::from_chars(&_next[i], &_next[std::min(i + 3, _next.size() - 1)], code, 8);
        if (error != std::errc())
            fail(fmt::format("unknown escape '\\{}'", _next[i]));
        text += static_cast<char>(code);
        i = end - _next.data() - 1;
    }
    take();
    tell(text, place);
    return text;
}

void TextInput::tell(std::string_view text, const Part& place) const {
    if (!onValue || _path.empty())
        return;
    SourceValue value{.text = std::string(text), .file = std::string(place.file), .line = place.line};
    for (const Step& step : _path)
        value.field += fmt::format(".{}", step.field);
    // The message of the last step but one: for .a.b.c that of b, and for a single step its own.
    value.list = _path[_path.size() < 2 ? 0 : _path.size() - 2].message;
    onValue(value);
}

// The first factor is read in the type of the field and the others as doubles, so for an integer 3
// * 2.5 gives 8, rounded from 7.5, but 2.5 * 3 is an error. A number alone doesn't pass through
// double and keeps all 64 bits.
template <class Number>
void TextInput::takeNumber(Number& number) {
    while (expand()) {
    }
    const Part place = _rest;
    takeFactor(number);
    if (_next != "*")
        return tell(fmt::to_string(number), place);
    auto product = static_cast<double>(number);
    while (take("*")) {
        double factor = 0;
        takeFactor(factor);
        product *= factor;
    }
    if constexpr (std::integral<Number>)
        product = std::round(product);
    using Limits = std::numeric_limits<Number>;
    // The upper bound is excluded because the largest int64 becomes 2^63 as a double, one too
    // many. Negated like this, the test also turns down NaN.
    if (!(product >= static_cast<double>(Limits::lowest()) && product < static_cast<double>(Limits::max())))
        fail(fmt::format("{} doesn't fit here", product));
    number = static_cast<Number>(product);
    tell(fmt::to_string(number), place);
}

template <class Number>
void TextInput::takeFactor(Number& number) {
    while (expand()) {
    }
    const auto [end, error] = std::from_chars(_next.data(), _next.data() + _next.size(), number);
    if (error != std::errc() || end != _next.data() + _next.size())
        fail(fmt::format("a number that fits here expected, not '{}'", _next));
    take();
}

template <>
void TextInput::takeNumber(bool& value) {
    value = take("true");
    if (!value)
        expect("false");
}

template void TextInput::takeNumber(std::int32_t&);
template void TextInput::takeNumber(std::int64_t&);
template void TextInput::takeNumber(std::uint32_t&);
template void TextInput::takeNumber(std::uint64_t&);
template void TextInput::takeNumber(float&);
template void TextInput::takeNumber(double&);

// Names are looked up before definitions, so an enumerator wins over a definition of the same
// name. A word such as 7 or -1 is read as a number, for values without a name.
std::int32_t TextInput::takeName(std::span<const std::string_view> names) {
    auto name = std::ranges::find(names, _next);
    while (name == names.end() && expand())
        name = std::ranges::find(names, _next);
    std::int32_t number = name - names.begin();
    if (name != names.end()) {
        tell(*name, _rest);
        take();
    } else if (_next.empty() || std::isalpha(static_cast<unsigned char>(_next.front()))) {
        // Some numbers have no name.
        std::vector<std::string_view> choice;
        std::ranges::remove_copy(names, std::back_inserter(choice), "");
        fail(fmt::format("'{}' is none of {}", _next, fmt::join(choice, ", ")));
    } else {
        takeNumber(number);
    }
    return number;
}

void TextInput::fail(const std::string& problem) const {
    throw Error(fmt::format("{}:{}: error: {}", _rest.file, _rest.line, problem));
}

void TextOutput::line(std::string_view field, std::string_view value) {
    text += fmt::format("{:{}}{}: {}\n", "", 2 * _depth, field, value);
}

// Control characters get all three octal digits, so that a digit after them isn't read as part of
// the code.
void TextOutput::quoted(std::string_view field, std::string_view raw) {
    std::string quoted = "\"";
    for (const char character : raw) {
        const std::size_t escape = escaped.find(character);
        if (escape != std::string_view::npos)
            quoted += {'\\', escapes[escape]};
        else if (static_cast<unsigned char>(character) < ' ')
            quoted += fmt::format("\\{:03o}", character);
        else
            quoted += character;
    }
    line(field, quoted + '"');
}

template <class Number>
void TextOutput::number(std::string_view field, Number number) {
    line(field, fmt::to_string(number));
}

template void TextOutput::number(std::string_view, bool);
template void TextOutput::number(std::string_view, std::int32_t);
template void TextOutput::number(std::string_view, std::int64_t);
template void TextOutput::number(std::string_view, std::uint32_t);
template void TextOutput::number(std::string_view, std::uint64_t);
template void TextOutput::number(std::string_view, float);
template void TextOutput::number(std::string_view, double);

// Negative numbers, numbers past the names and gaps between them are written as digits, which
// takeName() reads back.
void TextOutput::name(std::string_view field, std::int32_t value, std::span<const std::string_view> names) {
    const bool hasName = value >= 0 && static_cast<std::size_t>(value) < names.size() && !names[value].empty();
    line(field, hasName ? std::string(names[value]) : fmt::to_string(value));
}

void TextOutput::open(std::string_view field) {
    text += fmt::format("{:{}}{} {{\n", "", 2 * _depth++, field);
}

void TextOutput::close() {
    text += fmt::format("{:{}}}}\n", "", 2 * --_depth);
}

} // namespace proto
