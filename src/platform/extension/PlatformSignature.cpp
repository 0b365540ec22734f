#include "platform/extension/PlatformSignature.h"

#include "exchange/Signature.h"
#include "platform/core/Log.h"
#include "platform/files/Files.h"

#include <sodium.h>

#include <algorithm>
#include <ctime>

namespace platform {
namespace {

/// Another game may be making the key, too: the first one holds.
void makeKey(const files::Path& file) {
    std::string secret(crypto_sign_SECRETKEYBYTES, '\0'), open(crypto_sign_PUBLICKEYBYTES, '\0');
    crypto_sign_keypair(reinterpret_cast<unsigned char*>(open.data()), reinterpret_cast<unsigned char*>(secret.data()));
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
    const files::Path file = exchange::keyFile(), publicFile = exchange::publicKeyFile();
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
    return exchange::sign(receipt, secretKey());
}

std::string signAccess(std::string_view network, std::string_view accountId) try {
    constexpr std::time_t lifetime = 3600;
    const nlohmann::json access =
        exchange::Access{std::string(network), std::string(accountId), std::time(nullptr) + lifetime};
    std::string token = exchange::withSignature(access.dump(), signReceipt(access.dump()));
    std::ranges::replace(token, '+', '-');
    std::ranges::replace(token, '/', '_');
    return token;
} catch (const std::filesystem::filesystem_error& error) {
    // The key can't be read now, or there is no room to make it.
    logWarn("Nobody can prove who they are: {}", error.what());
    return {};
}

} // namespace platform
