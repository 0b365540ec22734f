#pragma once

#include "proto/runtime/Error.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace proto {

/// Reads the text form of a message, word by word. What can't be read is an error that names the file and the line.
class TextInput {
public:
    TextInput(std::string_view text, std::string_view file);

    /// The next word, sign or quoted text, without taking it; empty at the end.
    std::string_view next() const { return _next; }
    std::string_view take();
    /// Takes the next word if it is this one.
    bool take(std::string_view word);
    void expect(std::string_view word);
    /// Takes a quoted text, and gives what it stands for.
    std::string takeQuoted();
    template <class Number>
    void takeNumber(Number& number);
    /// Takes one of the names, or a number, and gives the number that it stands for.
    std::int32_t takeName(std::span<const std::string_view> names);

    [[noreturn]] void fail(const std::string& problem) const;

private:
    std::string_view scan();
    void skipBlanks();

    std::string_view _rest;
    std::string_view _next;
    std::string _file;
    int _line = 1;
};

/// Writes the text form of a message: a line for each value.
class TextOutput {
public:
    void quoted(std::string_view field, std::string_view text);
    template <class Number>
    void number(std::string_view field, Number number);
    void name(std::string_view field, std::int32_t value, std::span<const std::string_view> names);
    void open(std::string_view field);
    void close();

    std::string text;

private:
    void line(std::string_view field, std::string_view value);

    int _depth = 0;
};

} // namespace proto
