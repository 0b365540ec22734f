/*
 * Checks how the settings of a reel are put together, field by field, from the entry with its id
 * and the entry named "default".
 */
#include "brisnel/slots/machine/DefaultedConfig.h"

#include "proto/Reels.h"
#include "sorbel/LogRecorder.h"

#include <gmock/gmock.h>

using proto::ReelConfig;

namespace {

ReelConfig get(std::initializer_list<const char*> entries, const char* id) {
    std::vector<ReelConfig> configs;
    for (const char* entry : entries)
        configs.push_back(proto::parse<ReelConfig>(entry, "test"));
    return brisnel::getDefaultedConfig(configs, id, "reel");
}

} // namespace

/// What is there counts, not what it is.
TEST(DefaultedConfigTest, TakesFromTheDefaultWhatAnEntryLacks) {
    // Of two entries for reel1 the first counts, of two defaults the last: reel1 gets delaySpin 0
    // and not 5, reel2 gets 1 and not 9. A 0 that is written down isn't replaced by the default,
    // and a list is taken whole, not joined.
    const auto entries = {R"(id: "default" delaySpin: 9)", R"(id: "reel1" delaySpin: 0 tallSymbols: "b01")",
                          R"(id: "reel1" delaySpin: 5)",
                          R"(id: "default" delaySpin: 1 spinTime: 2 tallSymbols: ["w01", "w02"])"};
    const ReelConfig own = get(entries, "reel1");
    EXPECT_EQ(own.delaySpin, 0);
    EXPECT_EQ(own.spinTime, 2);
    EXPECT_THAT(own.tallSymbols, testing::ElementsAre("b01"));

    const ReelConfig none = get(entries, "reel2");
    EXPECT_EQ(none.delaySpin, 1);
    EXPECT_THAT(none.tallSymbols, testing::ElementsAre("w01", "w02"));
}

TEST(DefaultedConfigTest, TellsWhatNobodyConfigured) {
    LogRecorder log;
    // A field that neither has stays unset and is logged; without any entry the call throws.
    EXPECT_FALSE(get({R"(id: "reel1" spinTime: 2)"}, "reel1").delaySpin.has());
    EXPECT_THAT(log.lines,
                testing::Contains(testing::HasSubstr("delaySpin value was not found on default reel config")));
    EXPECT_THROW(get({}, "reel1"), platform::Error);
}
