/*
 * Converts between bytes and base64 text with libsodium.
 */
#include "exchange/Base64.h"

#include <sodium.h>

#include <algorithm>

namespace exchange {

namespace {

constexpr int alphabet = sodium_base64_VARIANT_ORIGINAL;

} // namespace

std::string base64(std::string_view bytes) {
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), alphabet), '\0');
    sodium_bin2base64(text.data(), text.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                      alphabet);
    // The encoded length counts the closing zero that libsodium writes: one byte needs 5, of which
    // 4 are text.
    text.pop_back();
    return text;
}

std::string fromBase64(std::string text) {
    // Brings the URL-safe alphabet into the standard one: "_-8=" becomes "/+8=".
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    // Decoded bytes are never more than the characters, so this is room enough.
    std::string bytes(text.size(), '\0');
    std::size_t size = 0;
    if (sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), text.data(), text.size(),
                          nullptr, &size, nullptr, alphabet) != 0)
        return {};
    bytes.resize(size);
    return bytes;
}

} // namespace exchange
