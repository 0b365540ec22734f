/*
 * Reads indented text files into trees of lines and takes single lines apart into words and
 * settings. readLines() builds the tree and gives each line its place, which Words keeps for its
 * errors. Whoever reads a line takes out what they know and calls end() last, so that a misspelt
 * or surplus word is reported instead of ignored. The functions below check single values and
 * report a bad one in the same way.
 */
#include "packer/Source.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <sstream>
#include <utility>

namespace packer {

SourceError::SourceError(const Place& place, const std::string& message)
    : std::runtime_error(fmt::format("{}:{}: error: {}", place.file.string(), place.line, message)) {}

std::string readFile(const std::filesystem::path& file) {
    // Binary, so that the bytes arrive as they are and no platform converts line ends.
    std::ifstream stream(file, std::ios::binary);
    if (!stream)
        throw SourceError({file}, "cannot be read");
    return {std::istreambuf_iterator<char>(stream), {}};
}

std::vector<Line> readLines(const std::filesystem::path& file) {
    std::istringstream stream(readFile(file));
    std::vector<Line> top;
    // The lines that are still open, with their indentation: each holds those below it.
    std::vector<std::pair<size_t, std::vector<Line>*>> open{{0, &top}};
    std::string text;
    for (int number = 1; std::getline(stream, text); ++number) {
        // Takes the "\r" of Windows line ends along. For a line of nothing but blanks the search
        // gives npos, and npos + 1 is 0, so all of it goes.
        text.erase(text.find_last_not_of(" \t\r") + 1);
        // A "#" counts as a comment only where the line begins; further on, as in a colour, it
        // stays part of the text.
        const size_t indentation = text.find_first_not_of(' ');
        if (indentation == std::string::npos || text[indentation] == '#')
            continue;
        const Place place{file, number};
        if (text[indentation] == '\t')
            throw SourceError(place, "indent with blanks, not with tabs");
        // Deeper than the line before: that line becomes the parent. Only at the very start can
        // the innermost list be empty, since a level is opened just before a line is put into it.
        if (indentation > open.back().first) {
            if (open.back().second->empty())
                throw SourceError(place, "the first line must not be indented");
            open.emplace_back(indentation, &open.back().second->back().children);
        }
        // Closing the deeper levels before adding also keeps the pointers valid: a list that grows
        // may move its lines, and with them the children that deeper levels point to. The
        // outermost level, at 0, is never closed.
        while (indentation < open.back().first)
            open.pop_back();
        // After lines at 0 and 4, one at 2 closes the level of 4 and then matches nothing.
        if (indentation != open.back().first)
            throw SourceError(place, "stands as far in as no line above it");
        open.back().second->push_back({place, text.substr(indentation), {}});
    }
    return top;
}

Words::Words(const Line& line) : _place(line.place) {
    const std::string& text = line.text;
    for (size_t i = text.find_first_not_of(' '); i < text.size(); i = text.find_first_not_of(' ', i)) {
        Word word;
        for (; i < text.size() && text[i] != ' '; ++i) {
            // Quotes can stand anywhere in a word and are dropped: title="a b"c has the key title
            // and the value "a bc". An empty pair still makes a word.
            if (text[i] == '"' || text[i] == '\'') {
                const size_t end = text.find(text[i], i + 1);
                if (end == std::string::npos)
                    throw SourceError(_place, "a quote is not closed");
                word.value += text.substr(i + 1, end - i - 1);
                word.quoted = true;
                // On the closing quote, which the loop then steps over.
                i = end;
            } else if (text[i] == '=' && word.key.empty() && !word.quoted) {
                word.key = std::exchange(word.value, {});
            } else {
                word.value += text[i];
            }
        }
        _words.push_back(std::move(word));
    }
}

std::optional<std::string> Words::nextIfAny() {
    // Plain words are those without a key.
    return setting("");
}

std::string Words::next(std::string_view description) {
    if (auto word = nextIfAny())
        return *std::move(word);
    throw SourceError(_place, fmt::format("expected {}", description));
}

std::optional<std::string> Words::setting(std::string_view key) {
    // Takes the first match out of the line. A second request for the key therefore gets nothing,
    // and a setting given twice leaves one behind for end() to report.
    const auto word = std::find_if(_words.begin(), _words.end(), [&](const Word& each) { return each.key == key; });
    if (word == _words.end())
        return {};
    std::string value = std::move(word->value);
    _words.erase(word);
    return value;
}

std::string Words::setting(std::string_view key, std::string_view otherwise) {
    return setting(key).value_or(std::string(otherwise));
}

double Words::number(std::string_view key, double otherwise) {
    const auto text = setting(key);
    return text ? toNumber(*text, _place) : otherwise;
}

double Words::positive(std::string_view key, double otherwise) {
    const auto text = setting(key);
    return text ? toPositive(*text, _place) : otherwise;
}

std::vector<double> Words::numbers(std::string_view key, size_t count, std::vector<double> otherwise) {
    const auto text = setting(key);
    if (!text)
        return otherwise;
    std::vector<double> values;
    for (const std::string& part : split(*text, ','))
        values.push_back(toNumber(part, _place));
    // A single number stands for all: with a count of 2, "3" becomes 3, 3. The default is returned
    // above without a check of its count.
    if (values.size() == 1)
        values.resize(count, values.front());
    if (values.size() != count)
        throw SourceError(_place,
                          fmt::format("{} takes {} numbers separated by commas, not \"{}\"", key, count, *text));
    return values;
}

std::vector<Word> Words::rest() {
    return std::exchange(_words, {});
}

void Words::end() const {
    if (!_words.empty()) {
        // Only the first leftover is named.
        const Word& word = _words.front();
        throw SourceError(_place, word.key.empty() ? fmt::format("unexpected \"{}\"", word.value)
                                                   : fmt::format("unknown setting \"{}\"", word.key));
    }
}

double toNumber(std::string_view text, const Place& place) {
    if (const auto value = toNumber(text))
        return *value;
    throw SourceError(place, fmt::format("\"{}\" is not a number", text));
}

double toPositive(std::string_view text, const Place& place) {
    const double value = toNumber(text, place);
    // Put this way round, NaN is refused too.
    if (value > 0)
        return value;
    throw SourceError(place, fmt::format("\"{}\" should be above 0", text));
}

bool isHexadecimal(std::string_view digits) {
    // True for no digits at all; toColor() has checked the length before it asks.
    return digits.find_first_not_of("0123456789abcdefABCDEF") == std::string_view::npos;
}

const std::string& toColor(const std::string& text, const Place& place) {
    const bool isLongEnough = text.size() == std::strlen("#RRGGBB") || text.size() == std::strlen("#RRGGBBAA");
    if (!isLongEnough || text[0] != '#' || !isHexadecimal(text.substr(1)))
        throw SourceError(place, fmt::format("\"{}\" is no colour such as #FFE27A", text));
    // This is the caller's own string, so the result mustn't outlive a temporary passed in.
    return text;
}

std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    // With <=, a separator at the end is followed by one more, empty part: "a," gives "a" and "".
    // An empty text gives one empty part, so the result is never empty.
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        parts.emplace_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

} // namespace packer
