#pragma once

#include <string_view>

namespace brisnel {

/// What the outcome engine, the machine screen, the bonus games and the server agree to call things.
namespace CommonIdentifiers {

inline constexpr std::string_view AWARD_COINS = "coins";
inline constexpr std::string_view AWARD_XP = "xp";

} // namespace CommonIdentifiers

} // namespace brisnel
