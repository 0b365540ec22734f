/*
 * Keeps a JSON file that maps product ids to accounts, and reads it afresh for each call, so no
 * state is held in memory.
 */
#include "brisnel/store/purchase/PurchaseBuyers.h"

#include "platform/core/Log.h"

#include <nlohmann/json.hpp>

namespace brisnel {

void PurchaseBuyers::remember(const std::string& platformProductId, const std::string& account) const {
    std::map<std::string, std::string> buyers = load();
    // The exchange stores the new account and yields the old one, so the file is written only when
    // the buyer has changed.
    if (std::exchange(buyers[platformProductId], account) != account)
        platform::files::write(_file, nlohmann::json(buyers).dump());
}

std::string PurchaseBuyers::find(const std::string& platformProductId) const {
    return load()[platformProductId];
}

std::map<std::string, std::string> PurchaseBuyers::load() const {
    if (!exists(_file))
        return {};
    try {
        return nlohmann::json::parse(platform::files::read(_file));
    } catch (const std::exception& error) {
        platform::logWarn("Who has bought can't be read: {}", error.what());
        return {};
    }
}

} // namespace brisnel
