/*
 * Has ICU write a day in its medium style, without the time of day.
 */
#include "platform/runtime/DateFormatter.h"

#include <unicode/datefmt.h>

#include <memory>

namespace platform {

std::string formatDate(double time, const std::string& locale) {
    // The factory hands over a new object, which this pointer has to free.
    const std::unique_ptr<icu::DateFormat> format(
        icu::DateFormat::createDateInstance(icu::DateFormat::kMedium, icu::Locale::createCanonical(locale.c_str())));
    icu::UnicodeString date;
    std::string text;
    return format->format(time, date).toUTF8String(text);
}

} // namespace platform
