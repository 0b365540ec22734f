#pragma once

#include <string>

namespace platform {

/// The day of a moment, in milliseconds since the epoch, as people of a locale write it: "Dec 24, 2026". The day is
/// that of the device's time zone.
std::string formatDate(double time, const std::string& locale);

} // namespace platform
