/*
 * Plays the picker game as a bonus of a machine, from the message that begins it to the return to
 * the machine, and checks what reaches the wallet and the saved slot. play() brings a test into
 * the game; touches are then raised as events on the item views, while the model tells which award
 * lies where. Further tests cover the text on a prize and the dialog that sells another try.
 */
#include "MachineFixture.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/BonusGameEvents.h"
#include "brisnel/common/events/BonusUpsellEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/atw/ATWPickerView.h"
#include "sorbel/game/FeatureSetupCommand.h"

#include <gmock/gmock.h>

using namespace brisnel;
using namespace brisnel::CommonIdentifiers;
using platform::Shared;
using testing::ElementsAre;

namespace {

class ATWPickerTest : public MachineFixture {
protected:
    // Hides the fixture's play(), which takes a driver command; whoever wants that one has to
    // write MachineFixture::play().
    void play(const std::string& machine) {
        enter(machine);
        // Read before the bonus begins, so that coinsWon() counts from there.
        coinsBefore = Shared<BasePlayerModel>()->coins();
        bus()->tell(BeginATWPicker{
            {.srcModeId = machine, .destModeId = machine + "_atw", .suiteId = "s1", .reelPositions = {0, 0, 0, 0, 0}}});
        arrive(machine + "_atw");
        const auto shown =
            Shared<sorbel::MainViewManager>()->currentScreenView()->getChildViewsByClass<ATWPickerView>();
        ASSERT_EQ(shown.size(), 1u);
        game = shown[0];
        items = game->model();
    }
    void arrive(const std::string& screen) {
        // A minute of game time instead of the usual 20 seconds, as the way back to the machine
        // includes the rest of the bonus.
        wait([&] { return screens->getCurrentScreenKey() == screen && !screens->isChangingScreen(); }, 60'000);
    }

    void restart() {
        // The base class ends the program, and nothing of the old game may be held by then.
        game = nullptr;
        items = nullptr;
        MachineFixture::restart();
        arrive("s1");
    }

    /// Touches the first closed item that holds so much of it.
    void pick(std::string_view award, double count) {
        const std::vector<PickerResult>& results = items->pickers[0].awards;
        for (std::size_t i = 0; i < results.size(); ++i)
            if (!results[i].isPicked && results[i].name == award && results[i].count == count)
                return touch(i);
        // Reached only without a match, since a match returns from inside the loop.
        FAIL() << "There is no closed item with " << award;
    }
    void touch(std::size_t position) const {
        game->itemAt(position).triggerEvent(ATWPickableView::PICKABLE_CLICKED,
                                            platform::record({{"index", static_cast<int>(position)}}));
    }
    void touchAll() const {
        // Touches each item without asking whether it is still closed or the game is already
        // decided.
        for (std::size_t i = 0; i < items->pickers[0].awards.size(); ++i)
            touch(i);
    }

    // Fetches the bus at each call instead of keeping it, so it belongs to the present game even
    // after restart().
    static Shared<platform::Bus> bus() { return {}; }
    double coinsWon() const { return Shared<BasePlayerModel>()->coins() - coinsBefore; }

    std::shared_ptr<ATWPickerView> game;
    std::shared_ptr<PickerModel> items;
    double coinsBefore = 0;
};

} // namespace

TEST_F(ATWPickerTest, PaysWhatWasFoundAndHasTheServerKnow) {
    play("s1g1m1");
    double found = 0;
    // Added after play(), which sets the model, and before the first touch, so no award is missed.
    // Awards other than coins count as 0.
    items->pickerAwarded.add([&](const PickerAward& award) { found += award.name == AWARD_COINS ? award.count : 0; });
    touchAll();
    // The touches alone pay nothing; the coins are there by the time the machine is back.
    EXPECT_EQ(coinsWon(), 0);
    arrive("s1g1m1");
    EXPECT_GT(found, 0);
    EXPECT_EQ(coinsWon(), found);

    const double balance = Shared<BasePlayerModel>()->coins();
    restart();
    EXPECT_EQ(Shared<BasePlayerModel>()->coins(), balance);
    EXPECT_FALSE(Shared<PlayerStatsModel>()->getSlot("s1g1m1")->bonusModeState);
}

/// What moves in the scenery is none of its business.
TEST_F(ATWPickerTest, HasTheMascotRollIn) {
    play("s1g1m1");
    const auto mascot = game->getChildViewsByClass<AvatarView>(sorbel::Search::descendants).at(0);
    bool hasCome = false;
    mascot->animationComplete.add([&] { hasCome = true; });
    wait([&] { return hasCome; });
    EXPECT_TRUE(mascot->currentPoseName().starts_with("entrance"));
}

TEST_F(ATWPickerTest, MultipliesTheBetByAllThatWasFound) {
    play("s1g4m1");
    for (const double multiplier : {3, 2, 3})
        pick(AWARD_MULTIPLIER, multiplier);
    arrive("s1g4m1");
    // The multipliers are multiplied with each other: 4000 * 3 * 2 * 3 = 72,000. Added up they
    // would give 4000 * 8 = 32,000.
    constexpr double lowestBet = 4000;
    EXPECT_EQ(coinsWon(), lowestBet * 3 * 2 * 3);
}

TEST_F(ATWPickerTest, EndsWhereNobodyIsAskedToTryAgain) {
    play("s1g1m1");
    // Nothing below answers an offer, so arrive() succeeds only if the game ends by itself with
    // this setting.
    items->retriesAllowed = 1;
    touchAll();
    arrive("s1g1m1");
}

TEST_F(ATWPickerTest, PaysOnlyTheTryThatIsTaken) {
    constexpr double untilOfferMs = 1600;
    constexpr double untilShuffledMs = 2100;
    play("s2g2m1");
    for (int i = 0; i < 3; ++i)
        touch(i);
    advance(untilOfferMs);
    game->triggerEvent(ATWOfferModeControlsView::REJECT_WINNINGS_CLICKED);
    EXPECT_EQ(items->retriesUsed(), 1u);
    // The second try has its items laid out anew, and picks have to wait until that is over.
    advance(untilShuffledMs);
    pick(AWARD_COINS, 1000);
    pick(AWARD_COINS, 3000);
    pick(AWARD_COINS, 18000);
    advance(untilOfferMs);
    game->triggerEvent(ATWOfferModeControlsView::ACCEPT_WINNINGS_CLICKED);
    // What a second finger does at the same time has no effect.
    game->triggerEvent(ATWOfferModeControlsView::REJECT_WINNINGS_CLICKED);
    game->triggerEvent(ATWOfferModeControlsView::ACCEPT_WINNINGS_CLICKED);
    arrive("s2g2m1");
    EXPECT_EQ(coinsWon(), 44000);
    // Still the one from the first rejection: the one sent after the acceptance didn't count as
    // another try.
    EXPECT_EQ(items->retriesUsed(), 1u);
}

TEST_F(ATWPickerTest, WhatTheResultsShowIsKeptWhenTheGameIsKilledMeanwhile) {
    play("s1g1m1");
    touchAll();
    // Stops as soon as the coins are in the wallet, without waiting for the machine to come back,
    // so that the restart cuts in between.
    wait([this] { return coinsWon() > 0; });
    // What follows can't be cut off any more.
    EXPECT_FALSE(Shared<PlayerStatsModel>()->getSlot("s1g1m1")->bonusModeState);
    const double balance = Shared<BasePlayerModel>()->coins();
    restart();
    EXPECT_EQ(Shared<BasePlayerModel>()->coins(), balance);
    EXPECT_FALSE(Shared<PlayerStatsModel>()->getSlot("s1g1m1")->bonusModeState);
}

TEST_F(ATWPickerTest, ShowsAPrizeByWhatItIsWorth) {
    PickerModel rules;
    rules.betMultiplier = 2.5;
    enter("s1g1m1");
    using Look = ATWAwardItemViewFactory::Look;
    const ATWAwardItemViewFactory views("atwPicker", rules);
    const auto text = [&](PickerResult result) {
        const auto made = views.makeAwardView(result, Look::found);
        // The text is read only after the view has been initialized. A view without a text element
        // yields an empty string.
        wait([&] { return made->isInitialized(); });
        const auto shown = made->element()->getChildElementByClass<sorbel::ITextDisplayElement>();
        return shown ? shown->text() : "";
    };
    // Amounts are in hundredths and the fraction is dropped: 1250 is 12.5 and reads "12". With the
    // multiplier it is 1250 * 2.5 = 3125, or 31.25, and reads "31".
    EXPECT_EQ(text({.name = "coins", .count = 1250}), "12");
    EXPECT_EQ(text({.name = "coins", .count = 1250, .applyMultiplier = true}), "31");
    EXPECT_EQ(text({.name = "picks", .count = 2}), "+2");
    EXPECT_EQ(text({.name = "multiplier", .count = 3}), "x3");
    EXPECT_EQ(ATWMultiplierView::productText(400'000, {{"multiplier", 3}}), "4,000 x 3");
    EXPECT_EQ(text({.type = PickerResult::Type::WHAMMY, .name = "whammy"}), "");
    // The factory returns null for a look that this award doesn't have, and for a name it doesn't
    // know.
    EXPECT_FALSE(views.makeAwardView({.name = "coins"}, Look::strike));
    EXPECT_FALSE(views.makeAwardView({.name = "unknown"}, Look::found));
}

/// The offer of another try, which a game of hidden prizes makes.
class BonusUpsellTest : public ATWPickerTest {
protected:
    BonusUpsellTest() {
        // Listens before the offer is made, so that `heard` has the events in the order in which
        // they came.
        for (const char* const type : {BonusRetryAccepted::TYPE, BonusRetryDeclined::TYPE, ShowStore::TYPE})
            bus()->addEventListener(type,
                                    [this](const platform::Event& event) { heard.push_back(event.type().text()); });
        bus()->tell(OfferBonusRetry{.bonusModeId = "s1g2m1_rain", .pickerLevel = 1, .library = "rainMoney"});
        wait([this] { return dialog() && dialog()->isInitialized(); });
    }

    static std::shared_ptr<sorbel::UIDialogView> dialog() {
        // Null once the dialog has gone, which is how the tests see that it has closed.
        return std::dynamic_pointer_cast<sorbel::UIDialogView>(
            Shared<sorbel::MainViewManager>()->dialogManager().rootView()->getChildViewByName("BonusUpsellView"));
    }
    void tap(const char* button) {
        advance(100);
        std::dynamic_pointer_cast<sorbel::UIButton>(dialog()->getChildViewByName(button))->onClick();
        // If it closes, it takes its time to leave.
        advance(500);
    }

    const Shared<BasePlayerModel> wallet;
    std::vector<std::string> heard;
};

TEST_F(BonusUpsellTest, TakesFiveDiamondsForAnotherTry) {
    // One short of the price: the store is called for, nothing is taken and the offer stays open.
    // With 5 the same button takes them all and closes it.
    wallet->setDiamonds(4);
    tap("btnAccept");
    EXPECT_EQ(wallet->diamonds(), 4);
    EXPECT_TRUE(dialog());
    wallet->setDiamonds(5);
    tap("btnAccept");
    EXPECT_EQ(wallet->diamonds(), 0);
    EXPECT_FALSE(dialog());
    EXPECT_THAT(heard, ElementsAre(ShowStore::TYPE, BonusRetryAccepted::TYPE));
}

TEST_F(BonusUpsellTest, CostsNothingWhenItIsDeclined) {
    const double diamonds = wallet->diamonds();
    tap("btnDecline");
    EXPECT_EQ(wallet->diamonds(), diamonds);
    EXPECT_FALSE(dialog());
    EXPECT_THAT(heard, ElementsAre(BonusRetryDeclined::TYPE));
}

TEST_F(BonusUpsellTest, TellsAPriceInCoins) {
    // The constructor has opened an offer already, which has to go before the next one can be
    // looked at.
    tap("btnDecline");
    bus()->tell(OfferBonusRetry{.cost = 123'450, .currency = "coins", .library = "rainMoney"});
    // 123,450 hundredths are 1,234.5; a price keeps its fraction, unlike the text on a prize.
    MachineFixture::play("expect labelAmount 1,234.5");
}
