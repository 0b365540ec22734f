#pragma once

#include "proto/Amount.h"

#include <filesystem>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace packer {

/// Where something stands in the sources, to be named in errors.
struct Place {
    std::filesystem::path file;
    int line = 1;
};

/// A mistake in a source, worded the way compilers do: "file:line: error: what is wrong".
class SourceError : public std::runtime_error {
public:
    SourceError(const Place& place, const std::string& message);
};

/// A line of an indented source, with the lines that stand further in below it.
struct Line {
    Place place;
    std::string text;
    std::vector<Line> children;
};

/// The whole file. A missing one is an error that names it.
std::string readFile(const std::filesystem::path& file);

/// The lines of an indented source. Empty ones and those that begin with "#" don't count.
std::vector<Line> readLines(const std::filesystem::path& file);

/// A word of a line: "value" or "key=value". Quotes of either kind keep blanks, and tell that it is text.
struct Word {
    std::string key;
    std::string value;
    bool quoted = false;
};

/// Takes a line apart. Plain words come in their order, settings by their key, and end() complains about the rest.
class Words {
public:
    explicit Words(const Line& line);

    const Place& place() const { return _place; }

    /// The next plain word; the line must have one. The description completes "expected ...".
    std::string next(std::string_view description);
    std::optional<std::string> nextIfAny();

    std::optional<std::string> setting(std::string_view key);
    std::string setting(std::string_view key, std::string_view otherwise);
    double number(std::string_view key, double otherwise);
    double positive(std::string_view key, double otherwise);
    /// One number or as many as asked for, separated by commas.
    std::vector<double> numbers(std::string_view key, size_t count, std::vector<double> otherwise);

    /// What has not been taken yet, in order; nothing is left afterwards.
    std::vector<Word> rest();
    void end() const;

private:
    Place _place;
    std::vector<Word> _words;
};

using proto::toNumber;
/// The text as a number, the whole of it; anything else is an error at the place.
double toNumber(std::string_view text, const Place& place);
double toPositive(std::string_view text, const Place& place);

bool isHexadecimal(std::string_view digits);
/// The text as it is, if it is "#RRGGBB" or "#RRGGBBAA"; anything else is an error at the place.
const std::string& toColor(const std::string& text, const Place& place);

std::vector<std::string> split(std::string_view text, char separator);

} // namespace packer
