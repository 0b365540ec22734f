/*
 * Encodes bytes as Base64 text with libsodium.
 */
#include "platform/core/Base64.h"

#include <sodium.h>

namespace platform {

std::string base64(std::string_view bytes) {
    constexpr int alphabet = sodium_base64_VARIANT_ORIGINAL;
    // The length counts a closing zero, which pop_back() drops: 3 bytes need 5 characters and
    // leave 4.
    std::string text(sodium_base64_ENCODED_LEN(bytes.size(), alphabet), '\0');
    sodium_bin2base64(text.data(), text.size(), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(),
                      alphabet);
    text.pop_back();
    return text;
}

} // namespace platform
