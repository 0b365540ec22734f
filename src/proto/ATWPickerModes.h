#pragma once

#include "proto/BrisnelConfig.h"

#include <string>
#include <vector>

namespace proto {

/// The kinds of pick-a-prize game, as configurations, layouts and texts call them.
namespace ATWPickerModes {

inline constexpr const char* PICKER_STANDARD = "standard";
inline constexpr const char* PICKER_MATCH = "match";
inline constexpr const char* PICKER_MULTIPLIER = "multiplier";
inline constexpr const char* PICKER_STRIKE = "strike";
inline constexpr const char* PICKER_REJECT = "reject";

/// Those that a machine has, in its order; a kind that is listed twice is drawn twice as often. All of them when it
/// lists none.
std::vector<std::string> modesOf(const ATWPickerConfig& config);

} // namespace ATWPickerModes

} // namespace proto
