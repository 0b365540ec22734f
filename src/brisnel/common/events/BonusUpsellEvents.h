#pragma once

#include "platform/core/Named.h"

#include <cstdint>
#include <string>

namespace brisnel {

/// Offers the player another try at a level of a bonus game that was lost. The dialog is drawn in the pack `library`.
/// One that costs nothing was paid for before.
struct OfferBonusRetry {
    static constexpr const char* TYPE = "toggleBonusUpsellRequest";
    std::string bonusModeId;
    std::uint32_t pickerLevel = 0;
    double cost = 5;
    /// "diamonds" or "coins".
    std::string currency = "diamonds";
    std::string library;
};

/// The player has paid for it.
struct BonusRetryAccepted : Named<"acceptBonusUpsellRetry"> {};

struct BonusRetryDeclined : Named<"declineBonusUpsellRetry"> {};

} // namespace brisnel
