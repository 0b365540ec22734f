/*
 * Turns a W3C date and time into milliseconds since the epoch. parse() cuts the text at the T,
 * takes the time zone off the time, and adds the time of day, less the offset, to the start of the
 * day. A missing year, month, day, hour, minute or zone becomes not-a-number, which passes through
 * all the sums until parseW3CDTF() throws.
 */
#include "sorbel/core/DateUtils.h"

#include "platform/runtime/Error.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/TextUtils.h"

#include <fmt/format.h>

#include <chrono>
#include <cmath>

namespace sorbel {
namespace {

constexpr double msPerMinute = 60'000;
constexpr double msPerHour = 3'600'000;
constexpr double msPerDay = 86'400'000;
/// The numbers between the delimiters; one that is missing or empty is not a number.
class Fields {
public:
    Fields(std::string_view text, char delimiter) : _parts(split(text, delimiter)) {}

    std::string_view text(std::size_t index) const {
        return index < _parts.size() ? _parts[index] : std::string_view();
    }
    double operator[](std::size_t index) const { return text(index).empty() ? notANumber : parseNumber(text(index)); }
    std::size_t size() const { return _parts.size(); }

private:
    std::vector<std::string> _parts;
};

/// Takes the time zone off the end of the time, and gives its offset in milliseconds.
double takeOffset(std::string_view& time) {
    const std::size_t zone = time.find_first_of("Z+-");
    if (zone == std::string_view::npos)
        return notANumber;
    const char sign = time[zone];
    const Fields offset(time.substr(zone + 1), ':');
    time = time.substr(0, zone);
    if (sign == 'Z')
        return 0;
    // "-05:00" gives -18,000,000, which parse() subtracts, so 10:00 there becomes 15:00 in UTC.
    return (sign == '-' ? -1 : 1) * (offset[0] * msPerHour + offset[1] * msPerMinute);
}

double parseTimeOfDay(std::string_view text) {
    const Fields time(text, ':');
    double ms = 0;
    if (time.size() > 2) {
        const Fields seconds(time.text(2), '.');
        const std::string fraction(seconds.text(1));
        // The fraction is padded and cut to three digits: "25" and "2507" both become 250 ms, and
        // none becomes 0.
        ms = seconds[0] * 1000 + parseNumber((fraction + "000").substr(0, 3));
    }
    return time[0] * msPerHour + time[1] * msPerMinute + ms;
}

double parse(std::string_view text) {
    const std::size_t separator = text.find('T');
    if (separator == std::string_view::npos)
        return notANumber;
    const Fields date(text.substr(0, separator), '-');
    std::string_view time = text.substr(separator + 1);
    // Has to come before parseTimeOfDay(), which needs the time without its zone.
    const double offset = takeOffset(time);
    return startOfDay(date[0], date[1], date[2]) + parseTimeOfDay(time) - offset;
}

} // namespace

double parseW3CDTF(std::string_view text) {
    const double time = parse(text);
    if (!std::isfinite(time))
        throw Error(fmt::format("Unable to parse the string [{}] into a date. The internal error was: Error: "
                                "This date does not conform to W3CDTF.",
                                text));
    return time;
}

double startOfDay(double year, double month, double day) {
    using namespace std::chrono;
    // Months since January of year 0: month 13 of 2023 gives 24,288, the same as month 1 of 2024.
    const double months = std::trunc(year) * 12 + std::trunc(month) - 1;
    // Beyond it the calendar below ends.
    constexpr double mostMonths = 32'000 * 12;
    // Written as a negation so that not-a-number, for which the comparison is false, is also
    // turned away before the cast to int.
    if (!(std::abs(months) < mostMonths))
        return notANumber;
    const auto first = std::chrono::year(0) / January / 1 + std::chrono::months(static_cast<int>(months));
    return (sys_days(first).time_since_epoch().count() + std::trunc(day) - 1) * msPerDay;
}

} // namespace sorbel
