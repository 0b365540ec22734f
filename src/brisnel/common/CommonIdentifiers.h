#pragma once

#include "proto/Award.h"

#include <string_view>

namespace brisnel {

/// What the outcome engine, the machine screen, the bonus games and the server agree to call things.
namespace CommonIdentifiers {

/// Builds of other environments keep their files and secrets apart.
inline constexpr std::string_view ENVIRONMENT_PROD = "prod";

/// The game, as the account service knows it.
inline constexpr std::string_view GAME_ID = "brisnel";

// Currencies. Coins count in hundredths.
inline constexpr std::string_view AWARD_COINS = proto::coinsName;
inline constexpr std::string_view AWARD_DIAMONDS = proto::diamondsName;
inline constexpr std::string_view AWARD_XP = proto::xpName;

// What else a spin can win.
inline constexpr std::string_view AWARD_FREESPINS = "free_spins";
inline constexpr std::string_view AWARD_RAINMONEY = "raining_money";
inline constexpr std::string_view AWARD_ATW_PICKER = "atw_picker";
inline constexpr std::string_view AWARD_COLLECTIBLE = "collectible";

// What a picker game can win besides.
inline constexpr std::string_view AWARD_WHAMMY = "whammy";
inline constexpr std::string_view AWARD_PICKS = "picks";
inline constexpr std::string_view AWARD_MULTIPLIER = "multiplier";

// Features of a result that are shown, not paid.
inline constexpr std::string_view AWARD_ANTICIPATION = "anticipation";
inline constexpr std::string_view AWARD_ALMOST_ANTICIPATION = "almost_anticipation";
inline constexpr std::string_view AWARD_SPARK_WILD = "spark_wild_transform";
inline constexpr std::string_view AWARD_FOUNTAIN_WILD = "fountain_wild_transform";
inline constexpr std::string_view AWARD_GENERIC_WILD_1 = "generic_wild_transform_1";
inline constexpr std::string_view AWARD_GENERIC_WILD_2 = "generic_wild_transform_2";

// Where an expanding wild is anchored.
inline constexpr std::string_view EXPANDING_WILD_TOP = "expanding_wild_top";
inline constexpr std::string_view EXPANDING_WILD_MIDDLE = "expanding_wild_middle";
inline constexpr std::string_view EXPANDING_WILD_BOTTOM = "expanding_wild_bottom";

/// The category of results whose actions run when the free spins can't be triggered again.
inline constexpr std::string_view MAX_RETRIGGER_RESULT_CATEGORY = "max_retrigger";

// Components of layouts.
inline constexpr std::string_view COMPONENT_REEL = "ReelComponent";
inline constexpr std::string_view COMPONENT_HIGHLIGHT = "HighlightComponent";
inline constexpr std::string_view COMPONENT_PAYTABLE_ITEM = "PaytableItemComponent";
inline constexpr std::string_view RAINING_MONEY_CLOUD = "RainingMoneyCloudComponent";

} // namespace CommonIdentifiers

} // namespace brisnel
