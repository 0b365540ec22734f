/*
 * Checks how a line of key=value pairs becomes audio parameters: defaults, rounding, bad values,
 * unknown keys and values drawn from a range. Two tests replace something global for a while, the
 * log target or the random source, and have to undo it before their locals go.
 */
#include "sorbel/audio/AudioParameters.h"

#include "platform/core/Log.h"
#include "platform/runtime/Random.h"

#include <gtest/gtest.h>

#include <vector>

using namespace sorbel;

TEST(AudioParameters, ReadsAParamsLine) {
    struct Case {
        const char* line;
        double volume;
        int loops;
        std::uint32_t delay;
        bool hasPitch;
    };
    // The last of two equal keys wins, and a value that is missing or no number counts as 0 and
    // not as the default. Loops are rounded with halves going up, so 2.5 gives 3 and -2.5 gives
    // -2, and are held within int. Delays drop their fraction, and negative ones become 0. In ",
    // pitch=2" the space belongs to the key, which is therefore unknown.
    for (const Case& expected : std::initializer_list<Case>{
             {"", 1, 0, 0, false},
             {"volume=0.5,loops=2.5,delay=250.7", 0.5, 3, 250, false},
             {"volume=1,volume=0.25", 0.25, 0, 0, false},
             {"volume", 0, 0, 0, false},
             {"volume=1, pitch=2", 1, 0, 0, false},
             {"pitch=1,loops=-1", 1, -1, 0, true},
             {"volume=loud,loops=many,delay=nan", 0, 0, 0, false},
             {"loops=1e300,delay=-5", 1, 2147483647, 0, false},
             {"loops=-2.5", 1, -2, 0, false},
         }) {
        const AudioParameters parameters = AudioParameters::parse(expected.line);
        EXPECT_EQ(parameters.volume(), expected.volume) << expected.line;
        EXPECT_EQ(parameters.loops(), expected.loops) << expected.line;
        EXPECT_EQ(parameters.delay(), expected.delay) << expected.line;
        EXPECT_EQ(parameters.hasPitch(), expected.hasPitch) << expected.line;
    }
}

TEST(AudioParameters, NamesUnknownKeysAndGoesOn) {
    struct Lines : platform::LogTarget {
        void log(const platform::LogEntry& entry) override { lines.emplace_back(entry.message); }
        std::vector<std::string> lines;
    } log;
    platform::LogTarget::install(&log);
    const AudioParameters parameters = AudioParameters::parse("loud=1, pan=1,volume=0.5,");
    platform::LogTarget::install(nullptr);
    EXPECT_EQ(parameters.volume(), 0.5);
    // The second space before "pan" is part of the key, and the comma at the end of the line
    // yields an empty key.
    EXPECT_EQ(log.lines, (std::vector<std::string>{"Invalid parameter name: loud", "Invalid parameter name:  pan",
                                                   "Invalid parameter name: "}));
}

TEST(AudioParameters, DrawsBetweenTheBoundsInAnyOrder) {
    std::vector<double> chances{0, 0.5, 0.25};
    // The chances 0, 0.5 and 0.25 are used in turn, the first already by parse(). From 1.5 towards
    // 0.5 they give 1.5, 1 and 1.25. The source refers to the local vector, so it must not be
    // drawn from after this test.
    platform::Random::setSource([&, index = std::size_t(0)]() mutable { return chances[index++ % chances.size()]; });
    AudioParameters parameters = AudioParameters::parse("pitch=1.5:0.5");
    EXPECT_EQ(parameters.pitch(), 1.5);
    parameters.randomizeValues();
    EXPECT_EQ(parameters.pitch(), 1);
    parameters.randomizeValues();
    EXPECT_EQ(parameters.pitch(), 1.25);
    platform::Random::seed(1);
}
