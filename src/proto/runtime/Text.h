#pragma once

#include "proto/runtime/Error.h"

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace proto {

/// A value as its author has written it.
struct SourceValue {
    /// The message and the fields that lead to it, as in "BrisnelConfig.suites.id".
    std::string field;
    std::string text;
    std::string file;
    int line;
    /// The same for all that stand in one list.
    int list;
};

/// The bytes of a message source, as encodeSource(text, file) makes them. Tells each value on the way.
std::string encodeSource(std::string_view text, std::string_view file,
                         const std::function<void(const SourceValue&)>& onValue);

/// Reads the text form of a message, word by word. What can't be read is an error that names the file and the line.
///
/// Fields that occur again and again can be given a name: after "define onLines { dir: LEFT_TO_RIGHT }", the word
/// onLines stands for that field. What several files share stands in one of its own: include "lines.part".
///
/// A number can be a product: after "define bet { 20 * 100 }", bet * 1.5 is 3000, also where a text is expected. Names
/// are looked up where they are used, so bet can mean something else further down.
///
/// A definition can also be a table, whose first line names the columns, and a field be repeated for its rows:
///
///     define levels {
///       $level $bet
///       1      40
///       2
///       3      80
///     }
///     each $bet in levels { steps { level: $level bet: $bet } }
///
/// That makes a step for each row that has a $bet. Where a row leaves a cell out, its name stands for what it did
/// before. A line of a table can also be a definition, for the rows from there on.
class TextInput {
public:
    TextInput(std::string_view text, std::string_view file);

    /// Hears of each value, if somebody wants to.
    std::function<void(const SourceValue&)> onValue;
    /// A message begins. Its number goes with each of its fields.
    int countMessage() { return _messages++; }
    void enterField(std::string_view name, int message) { _path.push_back({name, message}); }
    void leaveField() { _path.pop_back(); }

    /// The next word, sign or quoted text, without taking it; empty at the end.
    std::string_view next() const { return _next; }
    std::string_view take();
    /// Takes the next word if it is this one.
    bool take(std::string_view word);
    void expect(std::string_view word);
    /// Takes a quoted text, and gives what it stands for; or a whole number, as a text.
    std::string takeQuoted();
    template <class Number>
    void takeNumber(Number& number);
    /// Takes one of the names, or a number, and gives the number that it stands for.
    std::int32_t takeName(std::span<const std::string_view> names);

    /// Takes "define NAME { … }", if it is next. The name then stands for what is between the braces.
    bool takeDefinition();
    /// Goes on with what "each COLUMN in TABLE { … }" comes to, if that is next.
    bool takeEach();
    /// Goes on with another file, after "include", if that is next. Its place is told from this one's.
    bool takeInclude();
    /// Goes on with what the next word stands for, if it is such a name.
    bool expand();

    [[noreturn]] void fail(const std::string& problem) const;

private:
    struct Part {
        std::string_view text;
        int line;
        std::string_view file;
    };

    /// What is between braces. Their end is the next word then.
    Part scanBlock();
    /// The rows of a table as definitions, each that has the column with the block behind it.
    std::vector<Part> fillIn(Part table, std::string_view column, const Part& block);
    /// Goes on with a part, and then with what follows the next word.
    void enter(Part part);
    template <class Number>
    void takeFactor(Number& number);
    void tell(std::string_view text, const Part& place) const;
    std::string_view scan();
    void skipBlanks();

    /// The files that were included, with their names, and the rows of tables.
    std::deque<std::string> _included;
    Part _rest;
    std::string_view _next;
    std::map<std::string_view, Part> _definitions;
    struct Step {
        std::string_view field;
        int message;
    };
    /// The fields that lead to what is next.
    std::vector<Step> _path;
    int _messages = 0;
    /// Where to go on after each definition or file that is being read.
    std::vector<Part> _outer;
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
