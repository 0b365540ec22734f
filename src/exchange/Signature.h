#pragma once

#include <nlohmann/json.hpp>

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// What the simulated services of a platform prove to our servers: a JSON text with their signature.
//
// All devices of this user share one key, as they would share a platform's.

namespace exchange {

/// What a store has sold. Each says so in a receipt of its own form.
struct Sale {
    std::string orderId;
    std::string productId;
    /// Who has paid; empty when the store doesn't know.
    std::string account;
    /// What the offer has shown to the player; empty when the game didn't say.
    std::string promise;
    /// In milliseconds since the epoch.
    std::int64_t purchaseTime = 0;
    std::string purchaseToken;

    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Sale, orderId, productId, account, promise, purchaseTime, purchaseToken)
};

/// Who is signed in with a network.
struct Access {
    /// "google" or "facebook".
    std::string network;
    std::string accountId;
    /// How long that is good for, in seconds since the epoch.
    std::int64_t end = 0;

    NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(Access, network, accountId, end)
};

/// Only the devices read the key, and the server its public half.
std::filesystem::path keyFile();
std::filesystem::path publicKeyFile();

/// The signature of a text, in base64.
std::string sign(std::string_view text, const std::string& key);
/// Both in one.
std::string withSignature(std::string_view text, const std::string& signature);
/// The text again, of that or of the two in base64. None when it wasn't signed by the key of this user's devices;
/// throws when that can't be read.
std::optional<std::string> openSigned(const std::string& textWithSignature);
std::optional<std::string> openSigned(const std::string& text, const std::string& signature);

} // namespace exchange
