#pragma once

#include "proto/runtime/Error.h"

#include <protozero/varint.hpp>

#include <cstring>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace proto {

/// How a value lies in the bytes; the lowest three bits of each field's tag.
enum class WireType : std::uint8_t { varint = 0, fixed64 = 1, delimited = 2, fixed32 = 5 };

/// Reads a message's bytes from front to back. Every read is checked against the end.
class Input {
public:
    explicit Input(std::string_view bytes) : Input(bytes, *this, 0) {}
    Input(const Input&) = delete;
    Input& operator=(const Input&) = delete;

    bool atEnd() const { return _at == _end; }
    const char* at() const { return _at; }

    std::uint64_t varint() { return protozero::decode_varint(&_at, _end); }
    template <class T>
    T fixed() {
        T value;
        std::memcpy(&value, take(sizeof(T)), sizeof(T));
        return value;
    }
    std::string_view delimited() {
        const std::uint64_t size = varint();
        return {take(size), size};
    }
    /// The bytes of a message inside this one.
    Input nested();
    void skip(WireType type);
    /// Each element of a list is announced here before it is made, since it can take far more room than its bytes.
    void countElement();

private:
    Input(std::string_view bytes, Input& whole, int depth)
        : _at(bytes.data()), _end(_at + bytes.size()), _whole(whole), _depth(depth) {}

    const char* take(std::uint64_t size) {
        if (size > static_cast<std::uint64_t>(_end - _at))
            throw protozero::end_of_buffer_exception();
        return std::exchange(_at, _at + size);
    }

    const char* _at;
    const char* _end;
    /// The message that this one lies in.
    Input& _whole;
    int _depth;
    int _elements = 0;
};

/// Writes a message from back to front, so that each length is known by the time that it is written.
class Output {
public:
    void varint(std::uint64_t value) { protozero::write_varint(room(protozero::length_of_varint(value)), value); }
    template <class T>
    void fixed(T value) {
        std::memcpy(room(sizeof(T)), &value, sizeof(T));
    }
    void bytes(std::string_view bytes) { bytes.copy(room(bytes.size()), bytes.size()); }
    void tag(std::uint32_t number, WireType type) { varint(number << 3 | static_cast<std::uint32_t>(type)); }

    std::string_view written() const { return {_at, static_cast<std::size_t>(_end - _at)}; }

private:
    char* room(std::size_t size) {
        if (size > static_cast<std::size_t>(_at - _buffer.get()))
            grow(size);
        return _at -= size;
    }
    void grow(std::size_t size);

    std::unique_ptr<char[]> _buffer;
    char* _at = nullptr;
    char* _end = nullptr;
};

} // namespace proto
