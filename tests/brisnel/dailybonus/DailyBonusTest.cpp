/*
 * Opens the daily bonus through its event, then turns the wheel by hand with fixed ticks, so that
 * the length of the spin and its angle can be checked exactly.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/DailyBonusEvents.h"
#include "brisnel/dailybonus/DailyBonusView.h"

using namespace brisnel;

namespace {

class DailyBonusTest : public FeatureFixture {};

} // namespace

TEST_F(DailyBonusTest, TheWheelTurnsForFourSecondsAndLeadsOut) {
    setUp<DailyBonusSetupCommand>();
    bus().tell(OpenDailyBonus{});
    play("expect componentWheel");
    const auto dialog = views().dialogManager().frontMostDialog();
    const auto wheel = dialog->getChildViewsByClass<DailyBonusWheelView>().at(0);
    EXPECT_EQ(wheel->childViews().size(), 24);
    bool hasStopped = false;
    dialog->bindEvent(DailyBonusViewEvents::SPIN_COMPLETE, [&] { hasStopped = true; });

    wheel->startSpin();
    const double before = wheel->element()->rotation();
    // 250 ticks of 16 ms make exactly 4000 ms, when the wheel still turns. The next one, at 4016
    // ms, ends the spin, and 40.16 is 0.01 for each of these milliseconds.
    for (int tick = 0; tick < 250; ++tick)
        wheel->onTick(16);
    EXPECT_FALSE(hasStopped);
    wheel->onTick(16);
    EXPECT_TRUE(hasStopped);
    EXPECT_NEAR(wheel->element()->rotation() - before, 40.16, 1e-6);
    play("gone panelDailyBonus");
}
