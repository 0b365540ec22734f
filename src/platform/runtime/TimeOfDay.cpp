#include "platform/runtime/TimeOfDay.h"

#include <unicode/datefmt.h>

#include <memory>

namespace platform {

std::string timeOfDay(double wallTime, const std::string& locale) {
    const std::unique_ptr<icu::DateFormat> format(
        icu::DateFormat::createTimeInstance(icu::DateFormat::kShort, icu::Locale::createCanonical(locale.c_str())));
    icu::UnicodeString text;
    format->format(wallTime, text);
    // Few fonts have the narrow space that stands before "PM".
    text.findAndReplace(icu::UnicodeString(u'\u202F'), icu::UnicodeString(u' '));
    std::string bytes;
    return text.toUTF8String(bytes);
}

} // namespace platform
