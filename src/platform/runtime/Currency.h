#pragma once

#include <string>

namespace platform {

/// The code of the currency that people of a locale pay with, as in "GBP" for "en-GB". A locale without a country, or
/// with an unknown one, has "USD".
std::string currencyOf(const std::string& locale);

/// An amount of that currency, with its symbol, as people of the locale write it.
std::string formatPrice(double amount, const std::string& locale);

} // namespace platform
