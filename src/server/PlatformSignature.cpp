/*
 * Checks texts signed with the platform's key by libsodium and hands out the decoded text when the
 * signature fits. A joined token is split and brought to the plain base64 alphabet, then takes the
 * same path as two separate texts. The key is read from its file on each call.
 */
#include "server/PlatformSignature.h"

#include "server/UserFolder.h"

#include <sodium.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace server {

namespace {

/// The public half of the key of the simulated services.
std::string platformKey() {
    std::ifstream file(userFolder() / "simulated-store/receipt-key.public", std::ios::binary);
    const std::string key(std::istreambuf_iterator<char>(file), {});
    // A missing file gives an empty key. Verifying would read beyond its end.
    if (key.size() != crypto_sign_PUBLICKEYBYTES)
        throw std::runtime_error("The platform's public key can't be read");
    return key;
}

const unsigned char* raw(const std::string& bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

/// Empty when the text isn't base64.
std::string decoded(const std::string& text) {
    std::string bytes(text.size(), '\0');
    size_t size = 0;
    if (sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), text.data(), text.size(),
                          nullptr, &size, nullptr, sodium_base64_VARIANT_ORIGINAL) != 0)
        return {};
    bytes.resize(size);
    return bytes;
}

} // namespace

std::optional<std::string> openSigned(const std::string& text, const std::string& signature) {
    const std::string key = platformKey(), data = decoded(text), proof = decoded(signature);
    // The length comes first, since verifying reads that many bytes unasked. A signature that
    // isn't base64 arrives empty and fails here.
    if (proof.size() != crypto_sign_BYTES ||
        crypto_sign_verify_detached(raw(proof), raw(data), data.size(), raw(key)) != 0)
        return {};
    return data;
}

std::optional<std::string> openSigned(std::string token) {
    std::ranges::replace(token, '-', '+');
    std::ranges::replace(token, '_', '/');
    // "ab.cd" gives "ab" and "cd". Without a dot, the signature is empty and is refused.
    const size_t end = std::min(token.find('.'), token.size());
    return openSigned(token.substr(0, end), token.substr(std::min(end + 1, token.size())));
}

} // namespace server
