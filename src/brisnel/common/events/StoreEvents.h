#pragma once

#include "platform/core/Named.h"
#include "platform/core/Value.h"

namespace brisnel {

/// Opens the store at a tab, the first if there is none of that number.
struct ShowStore {
    static constexpr const char* TYPE = "StoreEvents_showStore";
    static constexpr int COINS = 0;
    static constexpr int DIAMONDS = 1;
    int tab = COINS;
    /// The player lacks what is sold there, for something else than the store. It says so.
    bool isShort = false;

    void read(const Record& data) { tab = static_cast<int>(data.get("tab").integer()); }
};

/// What has become of a purchase.
enum class PurchaseOutcome {
    /// It is paid, and the player has it. The wallet that the game shows lacks it, or has it since it was loaded.
    credited,
    creditedBefore,
    /// It is paid, and comes as soon as the game server can be reached.
    waiting,
    /// The device's store or the game server has refused it.
    refused,
    cancelled
};
constexpr bool isCredited(PurchaseOutcome outcome) {
    return outcome == PurchaseOutcome::credited || outcome == PurchaseOutcome::creditedBefore;
}

/// Tells the player what was bought, that it comes later, or that it was cancelled.
struct ShowPurchaseConfirmation {
    static constexpr const char* TYPE = "StoreEvents_showConfirmation";
    PurchaseOutcome outcome = PurchaseOutcome::credited;
    /// "coins" or "diamonds", and how many.
    std::string currency;
    double amount = 0;
    /// The picture of the offer.
    std::string icon;
    /// The player does something else by now.
    bool isUnexpected = false;
};

/// Tells the player that nothing was bought.
struct ShowPurchaseFailed : Named<"StoreEvents_showPurchaseFailed"> {};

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
