/*
 * Turns a configuration's mode numbers into names by their position in one list.
 */
#include "proto/ATWPickerModes.h"

namespace proto {

std::vector<std::string> ATWPickerModes::modesOf(const ATWPickerConfig& config) {
    // In the order of the catalogue's numbers.
    const std::vector<std::string> all{PICKER_STANDARD, PICKER_MATCH, PICKER_MULTIPLIER, PICKER_STRIKE, PICKER_REJECT};
    if (config.modes.empty())
        return all;
    std::vector<std::string> modes;
    // Numbers outside the list are skipped; if all are, the result is empty, not every mode.
    for (const auto mode : config.modes)
        if (const auto number = static_cast<std::size_t>(mode); number < all.size())
            modes.push_back(all[number]);
    return modes;
}

} // namespace proto
