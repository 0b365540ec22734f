#pragma once

#include <string>

namespace platform {

/// What the device's clock shows at that time, in milliseconds since the epoch, as people of the locale write it:
/// "11:13 PM" or "23:13".
std::string timeOfDay(double wallTime, const std::string& locale);

} // namespace platform
