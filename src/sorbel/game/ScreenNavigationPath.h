#pragma once

#include <string>

namespace sorbel {

/// Where a navigation comes from, how, and where it goes. While a screen is loaded, everything that is made for it may
/// ask for the path.
struct ScreenNavigationPath {
    /// Empty when it doesn't matter which screen is left.
    std::string origin;
    std::string direction;
    std::string destination;
};

} // namespace sorbel
