#pragma once

namespace brisnel {

/// Offers the player another try at a level that was lost, as data events.
namespace BonusUpsellEvents {

/// Opens the offer: for `cost` (10) of the currency `type` ("diamonds"), the level `picker_level` (0) of the bonus game
/// `mode` can be played again. The dialog is drawn in the pack `library`.
inline constexpr const char* SHOW_BONUS_UPSELL_REQUEST = "toggleBonusUpsellRequest";
/// The player has paid, or doesn't want to.
inline constexpr const char* ACCEPT_BONUS_UPSELL_RETRY = "acceptBonusUpsellRetry";
inline constexpr const char* DECLINE_BONUS_UPSELL_RETRY = "declineBonusUpsellRetry";

} // namespace BonusUpsellEvents

} // namespace brisnel
