#pragma once

#include <string>
#include <string_view>

namespace brisnel {

/// A machine mode's configurations are named by its id and one of these.
namespace MachineModeConstants {

inline constexpr const char* MATH_MODEL_SUFFIX = "_math";
inline constexpr const char* REELS_CONFIG_SUFFIX = "_reels";
inline constexpr const char* ACTION_CONFIG_SUFFIX = "_actions";
inline constexpr const char* PAY_TABLE_CONFIG_SUFFIX = "_paytable";

} // namespace MachineModeConstants

/// What follows the id of a raining-money mode in the names of its configurations.
struct RainingMoneyConstants {
    static constexpr const char* PICKER_SUFFIX = "_picker";
    static constexpr const char* UI_CONFIG_SUFFIX = "_picker_ui";
};

namespace SlotLocalizationUtils {

/// The text with the machine's name.
inline std::string getTitleTextId(std::string_view slotId) {
    return std::string(slotId) + "_title";
}

} // namespace SlotLocalizationUtils

} // namespace brisnel
