#pragma once

#include <string_view>

namespace sorbel {

/// The moment that a W3C date and time names, as "2024-05-01T10:00:00.250-05:00" or "2024-05-01T15:00Z" do, in
/// milliseconds since the epoch. Throws when the text names none.
double parseW3CDTF(std::string_view text);

/// The start of that day in UTC, in milliseconds since the epoch. A month or day beyond its range counts on into the
/// next; not-a-number when any of them is none.
double startOfDay(double year, double month, double day);

} // namespace sorbel
