/*
 * Plays free spins through the driver against a server in the same process, and compares the state
 * of the slot, the wallet and the server's record of the player. Some tests win the bonus with a
 * spin; others put a bonus state straight into the slot, or send the message that ends the spins,
 * to reach cases that would be hard to play. Whatever is read from the server goes through
 * playerOnServer(), which has everything saved first.
 */
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/slots/MachineFixture.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "platform/display/Bitmap.h"
#include "server/State.h"
#include "sorbel/game/ScreenNavigationEvents.h"

using namespace brisnel;
using namespace platform;

namespace {

class FreeSpinTest : public MachineFixture {
protected:
    /// When everything has been saved.
    server::Player playerOnServer() {
        const Shared<SaveService> saves;
        // Goes round for as long as commitToServer() reports that there was something to commit,
        // and waits for each save to end. A look at the server before that could find an older
        // player.
        do {
            saves->commitToServer();
            wait([&] { return !saves->isSaveToServerInProgress(); });
        } while (saves->commitToServer());
        server::Player player;
        // Copies the player out, so that callers can read it after use() has returned.
        _server.use([&](server::State& state) { player = state.players.find(Shared<AuthService>()->orxId()); });
        return player;
    }
    std::uint32_t spinsOnServer() {
        // Takes the first slot that has a bonus state, so the result is clear only while a single
        // bonus is open. Without one it is 0.
        for (const proto::SuiteProgress& suite : playerOnServer().stats.suiteProgress)
            for (const proto::SlotMachine& slot : suite.slots)
                if (slot.bonusModeState.has())
                    return slot.bonusModeState->freeSpinState->spinsRemaining;
        return 0;
    }

    /// Wins free spins, and stops the dice that say how many.
    void throwDice() {
        enter("s2g1m1");
        advance(600);
        // Settles the result of the next spin, so it has to come before the tap.
        play("next free_spins");
        play("tap btn_spin");
        play("expect btn_shoot");
        advance(900);
        play("tap btn_shoot");
        play("expect btn_go");
        advance(600);
    }

    const Shared<PlayerStatsModel> stats;
    const Shared<BasePlayerModel> wallet;
};

/// Each retrigger is worth what the dice say, and there are no more than the machine allows.
TEST_F(FreeSpinTest, DeviceAndServerCountTheSameSpinsAndCoins) {
    throwDice();
    play("tap btn_go");
    play("expect labelFreespinsLeftAmt");

    const auto state = stats->getSlot("s2g1m1")->bonusModeState;
    // A reference, so it follows the count while the game goes on; `state` keeps alive what it
    // refers to.
    const auto& freeSpins = std::get<FreeSpinModeTypeData>(state->data);
    const std::uint32_t dice = freeSpins.die1Result + freeSpins.die2Result;
    EXPECT_EQ(freeSpins.remainingSpins, dice);
    const std::uint32_t maxRetriggers = model->description()->freeSpin->maxRetriggers;
    // Each spin is made to win free spins again, one time more than the machine allows. With dice
    // of 7 and 3 retriggers, spin 1 leaves 2 * 7 - 1 = 13; spin 4 adds nothing any more and leaves
    // 4 * 7 - 4 = 24.
    for (std::uint32_t spin = 1; spin <= maxRetriggers + 1; ++spin) {
        play("next free_spins");
        play(std::string("wait ") + BonusSpin::TYPE);
        EXPECT_EQ(freeSpins.remainingSpins, (1 + std::min(spin, maxRetriggers)) * dice - spin);
        EXPECT_EQ(spinsOnServer(), freeSpins.remainingSpins);
        EXPECT_EQ(playerOnServer().coins, wallet->coins());
    }
}

TEST_F(FreeSpinTest, WhoCantPayForOtherDiceIsShownTheStore) {
    throwDice();
    // A copy, unlike a reference into the state, keeps the numbers from before the tap.
    const FreeSpinModeTypeData before = std::get<FreeSpinModeTypeData>(stats->getSlot("s2g1m1")->bonusModeState->data);
    int storesOpened = 0;
    program->bus()->on([&](const ShowStore& event) { storesOpened += event.tab == ShowStore::DIAMONDS; });
    // Other dice cost 2 diamonds: with 1 the store opens and the spins stay as they were, with 2
    // the wallet ends at 0.
    wallet->setDiamonds(1);
    play("tap btn_reroll");
    EXPECT_EQ(storesOpened, 1);
    EXPECT_EQ(wallet->diamonds(), 1);
    EXPECT_EQ(std::get<FreeSpinModeTypeData>(stats->getSlot("s2g1m1")->bonusModeState->data).remainingSpins,
              before.remainingSpins);
    play("tap btnClose");
    wallet->setDiamonds(2);
    play("tap btn_reroll");
    EXPECT_EQ(wallet->diamonds(), 0);
}

/// Time stands still between two pictures, so they differ by the rain alone.
TEST_F(FreeSpinTest, TheRainFallsBehindThePanel) {
    enter("s2g3m1");
    play("next free_spins");
    play("tap btn_spin");
    play("expect labelFreespinsLeftAmt");
    advance(1000);
    const auto bolt = Shared<MainViewManager>()->currentScreenView()->element()->getChildElementByName("leftBolt");
    const auto rainy = program->stage()->picture();
    bolt->parent()->setVisible(false);
    const auto dry = program->stage()->picture();
    // Compares the rows from `top` up to, but not including, `bottom` as one run of pixels, so
    // `bottom` may be the height itself.
    const auto isSame = [&](int top, int bottom) {
        return std::equal(rainy->pixel(0, top), rainy->pixel(0, bottom), dry->pixel(0, top));
    };
    // The panel takes the lowest fifth: a picture 640 pixels high is split at row 512.
    const int height = dry->height(), panel = height * 4 / 5;
    EXPECT_FALSE(isSame(0, panel));
    EXPECT_TRUE(isSame(panel, height));
}

TEST_F(FreeSpinTest, NobodyCheersWhenTheyHaveWonNothing) {
    enter("s1g1m1");
    for (const auto& [coins, title] : {std::pair(0, "word Next time!"), {500, "title You won"}}) {
        program->bus()->tell(LeaveFreeSpins{.modeId = "s1g1m1_freespins",
                                            .slotId = "s1g1m1",
                                            .panelsPack = "freeSpins",
                                            .coins = double(coins),
                                            .spins = 8});
        play(std::string("expect ") + title);
        // The machine has to be ready again before the next message is sent.
        play("expect btn_spin");
    }
}

/// The game has ended after the last one. The coins are in the wallet already.
TEST_F(FreeSpinTest, WhoComesBackTooLateStillSeesWhatTheyHaveWon) {
    stats->getSlot("s1g1m1")->bonusModeState = std::make_shared<BonusModeStateData>(BonusModeStateData{
        .modeId = "s1g1m1_freespins", .data = FreeSpinModeTypeData{.playedSpins = 8, .earnedCoins = 123'400}});
    const double coins = wallet->coins();
    enter("s1g1m1");
    play("expect labelCoinAmt 1,234");
    play("expect labelSpinAmt 8");
    play("gone labelCoinAmt");
    EXPECT_EQ(wallet->coins(), coins);
    // Going away and coming back shows that the summary appears once: the button can be tapped
    // straight away.
    enter("s2g1m1");
    enter("s1g1m1");
    play("tap btn_spin");
}

TEST_F(FreeSpinTest, ABonusThatNobodyCanPlayLeavesThePlayerAtTheMachine) {
    // The first state names a mode that doesn't exist, the second a real one with the data of
    // another kind of game.
    for (const BonusModeStateData& state :
         {BonusModeStateData{.modeId = "gone", .data = FreeSpinModeTypeData{.remainingSpins = 3}},
          BonusModeStateData{.modeId = "s1g1m1_freespins", .data = PickerModeTypeData()}}) {
        // Leaves first, because the second round starts at s1g1m1 and the state has to be met on
        // arrival.
        enter("s2g1m1");
        stats->getSlot("s1g1m1")->bonusModeState = std::make_shared<BonusModeStateData>(state);
        enter("s1g1m1");
        advance(600);
        play("tap btn_spin");
        play("tap btn_stop");
    }
}

TEST_F(FreeSpinTest, AWonBonusStaysUntilItHasBegun) {
    enter("s1g1m1");
    advance(600);
    const std::shared_ptr<SlotModel> machine = stats->getSlot("s1g1m1");
    int failures = 0;
    // Its screen finds none.
    screens->signalScreenLeft.add([&, won = std::shared_ptr<BonusModeStateData>()]() mutable {
        // After two failures the bonus is left in place, and the third attempt finds it.
        if (failures == 2)
            return;
        // Takes the bonus away while the screens change and puts it back once the failure is told.
        // `won` lives in the outer handler, so it is still there when the inner one runs.
        won = std::exchange(machine->bonusModeState, nullptr);
        program->bus()->once<sorbel::ScreenFailed>([&] {
            machine->bonusModeState = won;
            ++failures;
        });
    });
    play("next free_spins");
    play("tap btn_spin");
    wait([&] { return failures == 1; });
    driver().execute("tap nativeAlertButton");
    const double coins = wallet->coins();
    driver().execute("tap btn_spin");
    wait([&] { return failures == 2; });
    driver().execute("tap nativeAlertButton");
    driver().execute("tap btn_spin");
    play("expect labelFreespinsLeftAmt 8");
    // The bet was paid with the first spin; taking up the waiting bonus costs nothing more.
    EXPECT_EQ(wallet->coins(), coins);
}

} // namespace
