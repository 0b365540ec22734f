#pragma once

#include <string_view>

namespace brisnel {

/// What the outcome engine, the machine screen, the bonus games and the server agree to call things.
namespace CommonIdentifiers {

inline constexpr std::string_view AWARD_COINS = "coins";
inline constexpr std::string_view AWARD_XP = "xp";
inline constexpr std::string_view AWARD_FREESPINS = "free_spins";

} // namespace CommonIdentifiers

} // namespace brisnel
