#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace brisnel {

/// Something that was won in a picker game.
struct PickerAward {
    std::string name;
    double count;
};

/// A picker game that is being played.
struct PickerModel {
    std::string modeId;
    std::uint32_t betLevel = 0;
    /// From 0.
    std::uint32_t pickerLevel = 0;
    /// What was won on the levels before.
    std::vector<PickerAward> awards;
};

} // namespace brisnel
