/*
 * Turns numbers into text with an ICU formatter that is built ahead of use. The constructor and
 * each setter store their value and call update(), which replaces the whole formatter, so format()
 * and formatInt() find one that matches the settings. Changing a setting therefore costs more than
 * formatting with it.
 */
#include "platform/runtime/NumberFormatter.h"

#include <unicode/locid.h>
#include <unicode/numberformatter.h>

namespace platform {
namespace {

// Without this keyword, locales such as Egyptian Arabic can bring digits of their own.
icu::Locale withEuropeanDigits(const std::string& name) {
    UErrorCode status = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::createCanonical(name.c_str());
    locale.setKeywordValue("numbers", "latn", status);
    return locale;
}

std::string textOf(const icu::number::FormattedNumber& number) {
    UErrorCode status = U_ZERO_ERROR;
    std::string text;
    return number.toString(status).toUTF8String(text);
}

} // namespace

struct NumberFormatter::Format {
    icu::number::LocalizedNumberFormatter formatter;
};

NumberFormatter::NumberFormatter(const std::string& locale) : _locale(locale) {
    update();
}

NumberFormatter::~NumberFormatter() = default;

void NumberFormatter::setFractionDigits(int digits) {
    _fractionDigits = digits;
    update();
}

void NumberFormatter::setTrailingZeros(bool isOn) {
    _hasTrailingZeros = isOn;
    update();
}

void NumberFormatter::setLeadingZero(bool isOn) {
    _hasLeadingZero = isOn;
    update();
}

std::string NumberFormatter::format(double number) const {
    UErrorCode status = U_ZERO_ERROR;
    return textOf(_format->formatter.formatDouble(number, status));
}

std::string NumberFormatter::formatInt(std::int64_t number) const {
    UErrorCode status = U_ZERO_ERROR;
    return textOf(_format->formatter.formatInt(number, status));
}

void NumberFormatter::update() {
    using icu::number::IntegerWidth;
    using icu::number::Precision;
    // With two fraction digits, 1.5 becomes "1.50" with trailing zeros and "1.5" without, in an
    // English locale. A width of 0 lets 0.5 start with the separator, as ".5".
    _format.reset(
        new Format{icu::number::NumberFormatter::withLocale(withEuropeanDigits(_locale))
                       .precision(Precision::minMaxFraction(_hasTrailingZeros ? _fractionDigits : 0, _fractionDigits))
                       // In a column "4.000" stands above "11.200", also where people write "4000" in a sentence.
                       .grouping(UNUM_GROUPING_ON_ALIGNED)
                       .integerWidth(IntegerWidth::zeroFillTo(_hasLeadingZero ? 1 : 0))
                       .roundingMode(UNUM_ROUND_HALFUP)});
}

} // namespace platform
