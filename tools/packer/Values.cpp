/*
 * Flattens a JSON text into a list of keys and values, each with its path, file and line. The
 * parser pulls characters through an iterator that moves the collector's own position, and calls
 * the collector back for each thing it finds. The callbacks keep a stack of paths in step with the
 * open objects, and take the line from that position. A syntax error leaves as a SourceError.
 */
#include "packer/Values.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include <algorithm>

namespace packer {

namespace {

using nlohmann::json;

/// Tells how far the parser has read.
struct Reading {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    reference operator*() const { return **at; }
    Reading& operator++() { return ++*at, *this; }
    // Begin and end point to different pointers, so the positions have to be compared, not the
    // pointers to them.
    bool operator==(const Reading& other) const { return *at == *other.at; }
    bool operator!=(const Reading& other) const { return *at != *other.at; }

    // Shared by all copies that the parser makes, so that each step shows in the Collector, too.
    const char** at;
};

class Collector : public nlohmann::json_sax<json> {
public:
    // The text is kept by reference and has to outlive the collector.
    Collector(const std::filesystem::path& source, const std::string& text)
        : _file(source), _text(text), _path{source.stem()} {}

    std::vector<proto::SourceValue> read() {
        const char* end = _text.data() + _text.size();
        json::sax_parse(Reading{&_at}, Reading{&end}, this);
        return std::move(_values);
    }

    bool null() override { return add("null"); }
    bool boolean(bool value) override { return add(value ? "true" : "false", " (true or false)"); }
    bool number_integer(number_integer_t value) override { return add(std::to_string(value), " (number)"); }
    bool number_unsigned(number_unsigned_t value) override { return add(std::to_string(value), " (number)"); }
    bool number_float(number_float_t, const string_t& text) override { return add(text, " (number)"); }
    bool string(string_t& value) override { return add(value); }
    bool binary(binary_t&) override { return true; }
    bool start_object(std::size_t) override {
        // That of the object, and that of its next value.
        _path.insert(_path.end(), 2, _path.back());
        return true;
    }
    bool key(string_t& name) override {
        _path.pop_back();
        // In shop.json, "price": 5 gives "shop{}" with "price (number)", and then "shop.price"
        // with "5".
        _values.push_back({_path.back() + "{}", name, _file, line(), 0});
        _path.push_back(_path.back() + '.' + name);
        return true;
    }
    bool end_object() override {
        // Both copies go, and with them any type that was added to the path; the path of the
        // surrounding value is as before.
        _path.resize(_path.size() - 2);
        return true;
    }
    bool start_array(std::size_t) override { return true; }
    bool end_array() override { return true; }
    bool parse_error(std::size_t, const std::string&, const json::exception& problem) override {
        throw SourceError({_file, line()}, problem.what());
    }

private:
    /// The kind goes with the name, if the value has one.
    bool add(const std::string& text, const char* kind = "") {
        // Only the first value after a key finds the key last in the list, so an array of numbers
        // adds the kind once.
        if (!_values.empty() && _values.back().field.ends_with("{}"))
            _values.back().text += kind;
        _values.push_back({_path.back(), text, _file, line(), 0});
        // Changes the path of the object, and so of the keys that follow: after "type": "coin" in
        // shop.json, "price" becomes "shop.coin.price". Keys before it keep the plain path.
        if (_path.back().ends_with(".type"))
            _path[_path.size() - 2] += '.' + text;
        return true;
    }
    /// The parser has read the sign behind a number, too.
    int line() const { return int(1 + std::count(_text.data(), std::max(_at - 1, _text.data()), '\n')); }

    std::vector<proto::SourceValue> _values;
    const std::string _file;
    const std::string& _text;
    const char* _at = _text.data();
    /// What leads to each object that is open, and to the value that comes next.
    std::vector<std::string> _path;
};

} // namespace

std::vector<proto::SourceValue> jsonValues(const std::filesystem::path& source, const std::string& text) {
    return Collector(source, text).read();
}

} // namespace packer
