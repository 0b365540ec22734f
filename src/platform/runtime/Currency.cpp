/*
 * Finds the currency of a locale with ICU and writes amounts in it; both public functions rely on
 * currencyIn() for the choice.
 */
#include "platform/runtime/Currency.h"

#include <unicode/locid.h>
#include <unicode/numberformatter.h>
#include <unicode/ucurr.h>

#include <algorithm>

namespace platform {
namespace {

icu::CurrencyUnit currencyIn(const icu::Locale& locale) {
    constexpr int codeLength = 3;
    char16_t code[codeLength + 1] = u"USD";
    UErrorCode status = U_ZERO_ERROR;
    // The call returns the length of the code it found, so anything but 3 counts as a failure, and
    // USD is written again over whatever the buffer holds by then.
    if (ucurr_forLocale(locale.getName(), code, codeLength + 1, &status) != codeLength || U_FAILURE(status))
        std::copy_n(u"USD", codeLength + 1, code);
    status = U_ZERO_ERROR;
    return {code, status};
}

} // namespace

std::string currencyOf(const std::string& locale) {
    return currencyIn(icu::Locale::createCanonical(locale.c_str())).getSubtype();
}

std::string formatPrice(double amount, const std::string& locale) {
    UErrorCode status = U_ZERO_ERROR;
    icu::Locale format = icu::Locale::createCanonical(locale.c_str());
    // Asks for the digits 0 to 9 also where a locale, such as an Arabic one, would use its own.
    format.setKeywordValue("numbers", "latn", status);
    std::string text;
    return icu::number::NumberFormatter::withLocale(format)
        .unit(currencyIn(format))
        .formatDouble(amount, status)
        .toString(status)
        .toUTF8String(text);
}

} // namespace platform
