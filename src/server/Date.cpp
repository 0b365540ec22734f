/*
 * Converts between dates as text and seconds since the epoch, in UTC whatever the zone of the
 * machine.
 */
#include "server/Date.h"

#include <stdexcept>

namespace server {

namespace {

std::time_t parse(const std::string& text) {
    // A format must take up the whole text, so "2026-12-24T18:00" fails the first and fits the
    // second.
    for (const char* format : {"%Y-%m-%d", "%Y-%m-%dT%H:%M", "%Y-%m-%dT%H:%M:%SZ"}) {
        std::tm parts{};
        if (const char* end = strptime(text.c_str(), format, &parts); end && *end == '\0')
            return timegm(&parts);
    }
    throw std::invalid_argument("\"" + text + "\" is no date such as 2026-12-24 or 2026-12-24T18:00");
}

} // namespace

std::string dateText(std::time_t time) {
    std::tm parts;
    char text[32];
    std::strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", gmtime_r(&time, &parts));
    return text;
}

void Date::set(const std::string& text) {
    _ahead = text == "now" ? 0 : parse(text) - std::time(nullptr);
}

} // namespace server
