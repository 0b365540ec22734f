/*
 * Parses date texts into milliseconds since 1970 in UTC, and checks that malformed ones throw an
 * Error quoting the text.
 */
#include "sorbel/core/DateUtils.h"

#include "platform/runtime/Error.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;
using testing::HasSubstr;

TEST(DateUtils, ReadsDatesWithTheirZones) {
    constexpr double noon = 1'714'564'800'000;
    constexpr double hour = 3'600'000;
    // The zone is subtracted: 10:00 at -05:00 is 15:00 UTC, three hours after noon, and 10:00 at
    // +05:30 is 04:30, 7.5 hours before it. Fractions are cut to milliseconds, so .5699 gives 569,
    // and April 31 rolls over to May 1.
    const std::pair<const char*, double> cases[] = {
        {"2024-05-01T12:00:00Z", noon},
        {"2024-05-01T12:00Z", noon},
        {"2024-05-01T10:00:00-05:00", noon + 3 * hour},
        {"2024-05-01T10:00:00+05:30", noon - 7.5 * hour},
        {"2024-05-01T12:00:00.789Z", noon + 789},
        {"2024-05-01T12:00:00.5699-00:00", noon + 569},
        {"2024-04-31T12:00:00Z", noon},
        {"1970-01-01T00:00:00Z", 0},
        {"2000-03-01T00:00:00Z", 951'868'800'000},
    };
    for (const auto& [text, time] : cases)
        EXPECT_EQ(parseW3CDTF(text), time) << text;
}

TEST(DateUtils, RefusesWhatIsNoDate) {
    // Time, minutes and zone are all required, and a zone needs its minutes too.
    for (const char* text : {"", "2024-05-01", "2024-05-01T12:00:00", "2024-05T12:00Z", "2024-05-01T12Z",
                             "2024-05-01T1a:00Z", "2024-05-01T12:00+05", "2024-05-01T12:00:xZ", "1e99-05-01T12:00Z"}) {
        try {
            parseW3CDTF(text);
            ADD_FAILURE() << text;
        } catch (const Error& error) {
            EXPECT_THAT(error.what(), HasSubstr("Unable to parse the string [" + std::string(text) + "] into a date."));
        }
    }
}
