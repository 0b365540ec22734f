#include "brisnel/DrivenGame.h"
#include "brisnel/Program.h"
#include "brisnel/common/events/DailyBonusEvents.h"
#include "brisnel/dailybonus/DailyBonusView.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gtest/gtest.h>

using namespace brisnel;

TEST(DailyBonusTest, TheWheelTurnsForFourSecondsAndLeadsOut) {
    const TemporaryStorage storage;
    server::Server server{PACKED_CONTENT "/downloads"};
    Program program{drivenGame(server.start())};
    const auto wait = [&](auto isDone) { ASSERT_TRUE(program.loop().runUntil(isDone, 20'000)); };
    bool hasStarted = false;
    program.bus()->addOnce("BrisnelStartupCommand_COMPLETE", [&] { hasStarted = true; });
    wait([&] { return hasStarted; });

    const platform::Shared<sorbel::MainViewManager> views;
    program.bus()->dispatchEvent(sorbel::EventOf(OpenDailyBonus{}));
    wait([&] { return views->dialogManager().frontMostDialog() != nullptr; });
    const auto dialog = views->dialogManager().frontMostDialog();
    const auto wheel = dialog->getChildViewsByClass<DailyBonusWheelView>().at(0);
    EXPECT_EQ(wheel->childViews().size(), 24);
    bool hasStopped = false;
    dialog->bindEvent(DailyBonusViewEvents::SPIN_COMPLETE, [&] { hasStopped = true; });

    wheel->startSpin();
    const double before = wheel->element()->rotation();
    for (int tick = 0; tick < 250; ++tick)
        wheel->onTick(16);
    EXPECT_FALSE(hasStopped);
    wheel->onTick(16);
    EXPECT_TRUE(hasStopped);
    EXPECT_NEAR(wheel->element()->rotation() - before, 40.16, 1e-6);
    wait([&] { return dialog->isDisposed(); });
}
