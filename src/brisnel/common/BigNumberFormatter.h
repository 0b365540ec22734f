#pragma once

#include <string>

namespace brisnel::BigNumberFormatter {

/// A short text for a number that may be large, as in "12K". The rest is left out, not rounded.
std::string format(double number);

} // namespace brisnel::BigNumberFormatter
