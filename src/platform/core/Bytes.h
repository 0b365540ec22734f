#pragma once

#include <concepts>
#include <stdexcept>
#include <string>
#include <string_view>

namespace platform {

/// Takes numbers and runs of bytes off the front. Throws where the bytes end too soon. Of a number, the highest byte
/// comes first.
class ByteInput {
public:
    explicit ByteInput(std::string_view bytes) : _rest(bytes) {}

    std::string_view rest() const { return _rest; }
    std::string_view take(std::size_t size) {
        if (size > _rest.size())
            throw std::runtime_error("The bytes are cut short");
        const std::string_view taken = _rest.substr(0, size);
        _rest.remove_prefix(size);
        return taken;
    }
    template <std::unsigned_integral T>
    T number() {
        T number = 0;
        for (const char byte : take(sizeof(T)))
            number = static_cast<T>(number << 7 << 1 | static_cast<unsigned char>(byte));
        return number;
    }

private:
    std::string_view _rest;
};

/// Adds a number as ByteInput reads it.
template <std::unsigned_integral T>
void appendNumber(std::string& bytes, T number) {
    for (int shift = 8 * sizeof(T); shift > 0;)
        bytes += static_cast<char>(number >> (shift -= 8));
}

} // namespace platform
