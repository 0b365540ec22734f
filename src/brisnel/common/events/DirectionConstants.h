#pragma once

namespace brisnel {

/// How the player comes to a screen: the directions of navigation paths.
namespace DirectionConstants {

inline constexpr const char* FROM_LOBBY_TO_BASE_MODE = "from_lobby_to_base_mode";
inline constexpr const char* FROM_DIALOG_TO_BASE_MODE = "from_dialog_to_base_mode";
inline constexpr const char* FROM_TOURNAMENTS_HUD_TO_BASE_MODE = "from_tournaments_hud_to_base_mode";
inline constexpr const char* FROM_BONUS_MODE_TO_BASE_MODE = "from_bonus_mode_to_base_mode";
inline constexpr const char* FROM_BASE_MODE_TO_BONUS_MODE = "from_base_mode_to_bonus_mode";

} // namespace DirectionConstants

} // namespace brisnel
