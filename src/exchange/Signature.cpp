/*
 * Signs texts and checks them with libsodium's detached signatures. The signature covers the plain
 * text, not its base64 form, so openSigned decodes before it verifies. The keys are files in the
 * user's folder.
 */
#include "exchange/Signature.h"

#include "exchange/Base64.h"
#include "exchange/UserFolder.h"

#include <sodium.h>

#include <algorithm>
#include <fstream>
#include <stdexcept>

namespace exchange {

namespace {

std::string publicKey() {
    std::ifstream file(publicKeyFile(), std::ios::binary);
    const std::string key(std::istreambuf_iterator<char>(file), {});
    // A file that can't be opened reads as empty and fails here too.
    if (key.size() != crypto_sign_PUBLICKEYBYTES)
        throw std::runtime_error("The platform's public key can't be read");
    return key;
}

const unsigned char* raw(std::string_view bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

} // namespace

std::filesystem::path keyFile() {
    return userFolder() / "simulated-store/receipt-key";
}

std::filesystem::path publicKeyFile() {
    return userFolder() / "simulated-store/receipt-key.public";
}

// The key has to hold crypto_sign_SECRETKEYBYTES bytes, as libsodium is given no length for it.
std::string sign(std::string_view text, const std::string& key) {
    unsigned char signature[crypto_sign_BYTES];
    crypto_sign_detached(signature, nullptr, raw(text), text.size(), raw(key));
    return base64({reinterpret_cast<const char*>(signature), sizeof signature});
}

std::string withSignature(std::string_view text, const std::string& signature) {
    // Base64 has no '.', so the first one always marks the end of the text.
    return base64(text) + '.' + signature;
}

std::optional<std::string> openSigned(const std::string& textWithSignature) {
    // Without a '.', "abc" gives an end of 3: the text is "abc", the signature is empty, and the
    // check below turns it down.
    const std::size_t end = std::min(textWithSignature.find('.'), textWithSignature.size());
    return openSigned(textWithSignature.substr(0, end),
                      textWithSignature.substr(std::min(end + 1, textWithSignature.size())));
}

std::optional<std::string> openSigned(const std::string& text, const std::string& signature) {
    // No device of this user has signed anything yet: this one is somebody else's, on another computer.
    if (!exists(publicKeyFile()))
        return {};
    const std::string key = publicKey(), data = fromBase64(text), proof = fromBase64(signature);
    // The length comes first, because the verification reads that many bytes of the proof whatever
    // its size.
    if (proof.size() != crypto_sign_BYTES ||
        crypto_sign_verify_detached(raw(proof), raw(data), data.size(), raw(key)) != 0)
        return {};
    return data;
}

} // namespace exchange
