#include "proto/runtime/Wire.h"

#include <fmt/format.h>

#include <algorithm>

namespace proto {

Input Input::nested() {
    constexpr int deepest = 100;
    if (_depth == deepest)
        throw Error("Bad data format: messages nested too deep.");
    return {delimited(), _whole, _depth + 1};
}

void Input::countElement() {
    constexpr int most = 100'000;
    if (++_whole._elements > most)
        throw Error(fmt::format("Bad data format: more than {} elements in lists.", most));
}

void Input::skip(WireType type) {
    switch (type) {
    case WireType::varint:
        varint();
        return;
    case WireType::fixed64:
        take(8);
        return;
    case WireType::delimited:
        delimited();
        return;
    case WireType::fixed32:
        take(4);
        return;
    }
    throw Error(fmt::format("Invalid wire type: {}", static_cast<int>(type)));
}

void Output::grow(std::size_t size) {
    constexpr std::size_t smallest = 512;
    const std::string_view old = written();
    const std::size_t capacity = std::max(smallest, 2 * (old.size() + size));
    std::unique_ptr<char[]> buffer(new char[capacity]);
    _end = buffer.get() + capacity;
    _at = _end - old.size();
    old.copy(_at, old.size());
    _buffer = std::move(buffer);
}

} // namespace proto
