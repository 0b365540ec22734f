#include "platform/extension/PlatformSignature.h"

#include "platform/core/Base64.h"
#include "platform/core/Log.h"
#include "platform/files/Files.h"

#include <nlohmann/json.hpp>
#include <sodium.h>

#include <algorithm>
#include <ctime>

namespace platform {
namespace {

const unsigned char* raw(const std::string& bytes) {
    return reinterpret_cast<const unsigned char*>(bytes.data());
}

unsigned char* raw(std::string& bytes) {
    return reinterpret_cast<unsigned char*>(bytes.data());
}

files::Path keyDirectory() {
    return files::userDirectory() / "simulated-store";
}

/// Another game may be making the key, too: the first one holds.
void makeKey(const files::Path& file) {
    std::string secret(crypto_sign_SECRETKEYBYTES, '\0'), open(crypto_sign_PUBLICKEYBYTES, '\0');
    crypto_sign_keypair(raw(open), raw(secret));
    create_directories(file.parent_path());
    const files::Path made = files::makeTemporary(file.parent_path());
    files::write(made, secret);
    try {
        files::move(made, file, files::Existing::keep);
    } catch (const std::filesystem::filesystem_error&) {
        files::remove(made);
    }
}

std::string secretKey() {
    const files::Path file = keyDirectory() / "receipt-key", publicFile = keyDirectory() / "receipt-key.public";
    if (!exists(file))
        makeKey(file);
    const std::string secret = files::read(file);
    if (!exists(publicFile))
        files::write(publicFile,
                     std::string_view(secret).substr(crypto_sign_SECRETKEYBYTES - crypto_sign_PUBLICKEYBYTES));
    return secret;
}

} // namespace

std::string signReceipt(std::string_view receipt) {
    const std::string key = secretKey();
    std::string signature(crypto_sign_BYTES, '\0');
    crypto_sign_detached(raw(signature), nullptr, reinterpret_cast<const unsigned char*>(receipt.data()),
                         receipt.size(), raw(key));
    return base64(signature);
}

std::string signAccess(std::string_view network, std::string_view accountId) try {
    constexpr std::time_t lifetime = 3600;
    const std::string access =
        nlohmann::json{{"network", network}, {"accountId", accountId}, {"end", std::time(nullptr) + lifetime}}.dump();
    std::string token = base64(access) + '.' + signReceipt(access);
    std::ranges::replace(token, '+', '-');
    std::ranges::replace(token, '/', '_');
    return token;
} catch (const std::filesystem::filesystem_error& error) {
    // The key can't be read now, or there is no room to make it.
    logWarn("Nobody can prove who they are: {}", error.what());
    return {};
}

} // namespace platform
