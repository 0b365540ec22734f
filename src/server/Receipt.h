#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace server {

/// What a platform's store says it has sold.
struct Receipt {
    std::string orderId;
    std::string productId;
    /// Who has paid; empty when the store doesn't know.
    std::string account;
    /// What the offer has shown to the player; empty when the game didn't say.
    std::string promise;
    /// In milliseconds since the epoch.
    std::int64_t time = 0;

    /// Reads what the game has from the store of that platform: "ANDROID_GOOGLE", "ANDROID_AMAZON" or "IOS". None when
    /// it isn't signed by the key of the stores. Throws when that key can't be read.
    static std::optional<Receipt> verify(const std::string& platform, const std::string& text);
};

} // namespace server
