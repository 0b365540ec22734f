#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Opens the store at a tab. With one that there isn't, the store lets the player choose.
struct ShowStore {
    static constexpr const char* TYPE = "StoreEvents_showStore";
    static constexpr int COINS = 0;
    static constexpr int DIAMONDS = 1;
    int tab = COINS;
    /// The player lacks what is sold there, for something else than the store. It says so.
    bool isShort = false;

    void read(const platform::Record& data) { tab = static_cast<int>(data.get("tab").integer()); }
};

/// Tells the player what was bought, or that it wasn't after all.
struct ShowPurchaseConfirmation {
    static constexpr const char* TYPE = "StoreEvents_showConfirmation";
    /// As in "2,500 Coins".
    std::string item;
    bool isCancelled = false;
};

/// Tells the player that nothing was bought.
struct ShowPurchaseFailed {
    static constexpr const char* TYPE = "StoreEvents_showPurchaseFailed";
};

/// What the player has paid, for those who measure what brings players.
struct PaidPurchase {
    std::string productId;
    double price = 0;
    /// As in "USD".
    std::string currency;
};
struct TrackPurchaseByMobileAppTracker {
    static constexpr const char* TYPE = "MobileAppTrackerEvents_PurchaseEvent";
    PaidPurchase purchase;
};
struct TrackPurchaseByFiksu {
    static constexpr const char* TYPE = "Fiksu_PurchaseEvent";
    PaidPurchase purchase;
};

} // namespace brisnel
