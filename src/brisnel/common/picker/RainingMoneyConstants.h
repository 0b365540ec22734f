#pragma once

namespace brisnel {

/// What follows the id of a raining-money mode in the names of its configurations.
struct RainingMoneyConstants {
    static constexpr const char* PICKER_SUFFIX = "_picker";
    static constexpr const char* UI_CONFIG_SUFFIX = "_picker_ui";
};

} // namespace brisnel
