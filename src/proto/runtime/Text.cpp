#include "proto/runtime/Text.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace proto {
namespace {

bool isWordPart(char character) {
    return std::isalnum(static_cast<unsigned char>(character)) ||
           std::string_view("_.+-").find(character) != std::string_view::npos;
}

constexpr std::string_view escapes = "nrt\"'\\";
constexpr std::string_view escaped = "\n\r\t\"'\\";

} // namespace

TextInput::TextInput(std::string_view text, std::string_view file) : _rest(text), _file(file) {
    take();
}

std::string_view TextInput::take() {
    const std::string_view taken = _next;
    skipBlanks();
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
    while (!_rest.empty()) {
        if (_rest.front() == '#') {
            _rest.remove_prefix(std::min(_rest.find('\n'), _rest.size()));
        } else if (std::isspace(static_cast<unsigned char>(_rest.front()))) {
            _line += _rest.front() == '\n';
            _rest.remove_prefix(1);
        } else {
            return;
        }
    }
}

std::string_view TextInput::scan() {
    std::size_t size = std::min<std::size_t>(_rest.size(), 1);
    if (_rest.starts_with('"') || _rest.starts_with('\'')) {
        while (size < _rest.size() && _rest[size] != _rest.front() && _rest[size] != '\n')
            size += _rest[size] == '\\' ? 2 : 1;
        if (size >= _rest.size() || _rest[size] == '\n')
            fail("a text without its closing quote");
        ++size;
    } else if (size && isWordPart(_rest.front())) {
        size = std::find_if_not(_rest.begin(), _rest.end(), isWordPart) - _rest.begin();
    }
    const std::string_view word = _rest.substr(0, size);
    _rest.remove_prefix(size);
    return word;
}

std::string TextInput::takeQuoted() {
    if (!_next.starts_with('"') && !_next.starts_with('\''))
        fail(fmt::format("a text in quotes expected, not '{}'", _next));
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
        unsigned char code = 0;
        const auto [end, error] = std::from_chars(&_next[i], &_next[std::min(i + 3, _next.size() - 1)], code, 8);
        if (error != std::errc())
            fail(fmt::format("unknown escape '\\{}'", _next[i]));
        text += static_cast<char>(code);
        i = end - _next.data() - 1;
    }
    take();
    return text;
}

template <class Number>
void TextInput::takeNumber(Number& number) {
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

std::int32_t TextInput::takeName(std::span<const std::string_view> names) {
    const auto name = std::ranges::find(names, _next);
    std::int32_t number = name - names.begin();
    if (name == names.end())
        takeNumber(number);
    else
        take();
    return number;
}

void TextInput::fail(const std::string& problem) const {
    throw Error(fmt::format("{}:{}: {}", _file, _line, problem));
}

void TextOutput::line(std::string_view field, std::string_view value) {
    text += fmt::format("{:{}}{}: {}\n", "", 2 * _depth, field, value);
}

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
