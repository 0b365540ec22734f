/*
 * Checks an alarm by stepping a simulated clock through the loop and collecting one letter for
 * each call that was made. Setting, stopping and destroying the alarm are tried both from outside
 * and from within its own call.
 */
#include "platform/runtime/Alarm.h"

#include "platform/runtime/Loop.h"

#include <gtest/gtest.h>

#include <functional>
#include <optional>

using namespace platform;

namespace {

class AlarmTest : public testing::Test {
protected:
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    // Held in an optional so that a test can destroy the alarm early, even while its call is
    // running.
    std::optional<Alarm> alarm{std::in_place};
    std::string heard;
};

} // namespace

TEST_F(AlarmTest, TakesTheFormerCallBack) {
    alarm->set(10, [&] { heard += 'a'; });
    alarm->set(20, [&] { heard += 'b'; });
    // The first call would have been due at 10. At 15 nothing is heard, and the alarm is still set
    // for 20.
    loop.advance(15);
    EXPECT_TRUE(alarm->isSet());
    loop.advance(15);
    EXPECT_EQ(heard, "b");
    EXPECT_FALSE(alarm->isSet());
    alarm->set(10, [&] { heard += 'c'; });
    alarm->stop();
    EXPECT_FALSE(alarm->isSet());
    alarm->set(10, [&] { heard += 'd'; });
    alarm.reset();
    loop.advance(50);
    EXPECT_EQ(heard, "b");
}

/// What the call holds lives until it returns.
TEST_F(AlarmTest, IsSetOrEndsInItsOwnCall) {
    // The first deed adds an n after its h, the other two add nothing, which makes "hnhh". The
    // reset has to come last, as it leaves no alarm for a further round.
    const std::function<void()> deeds[]{[&] { alarm->set(10, [&] { heard += 'n'; }); }, [&] { alarm->stop(); },
                                        [&] { alarm.reset(); }};
    for (const auto& deed : deeds) {
        auto held = std::make_shared<char>('h');
        // The lambda is the sole owner of the character. Were it destroyed by the deed, the
        // observer would have expired and a '!' would be heard.
        alarm->set(10, [&, held = std::move(held)] {
            const std::weak_ptr<char> observer = held;
            EXPECT_FALSE(alarm->isSet());
            deed();
            heard += observer.expired() ? '!' : *held;
        });
        loop.advance(50);
    }
    EXPECT_EQ(heard, "hnhh");
}
