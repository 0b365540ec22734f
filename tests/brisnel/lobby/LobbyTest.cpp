/*
 * Runs the lobby in a whole game and checks which machines it opens, how it leads to machines and
 * other suites, what it loads and plays, and how it fits the screen. The tests change the player's
 * model or tell an event on the bus, then let time pass until the views or the screen state have
 * followed. Transitions have to be waited for before their outcome is read.
 */
#include "brisnel/common/TermOfServiceAcceptanceSetting.h"
#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/DirectionConstants.h"
#include "brisnel/common/events/FacebookEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/lobby/LobbySlotEntryView.h"
#include "brisnel/lobby/MachineLobbyContentView.h"
#include "brisnel/lobby/ProcessLobbyFriendsCommand.h"
#include "brisnel/slots/MachineFixture.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/core/AutoProfiler.h"
#include "sorbel/core/TextLocalizer.h"

#include <gmock/gmock.h>

using namespace brisnel;
using platform::record;
using testing::ElementsAre;
using testing::Pair;

namespace {

class LobbyTest : public MachineFixture {
protected:
    /// Those that the player can enter, and in brackets the one with the mascot.
    std::string openMachines() {
        std::string open;
        const platform::Shared<sorbel::MainViewManager> views;
        // The result comes from the entries on screen, in the order of the child views, and not
        // from the model. A machine counts as open when its hit area is enabled. Each id ends in a
        // blank, which the expected texts need, too.
        for (const auto& machine : views->currentScreenView()->getChildViewsByClass<LobbySlotEntryView>()) {
            const auto mascots = machine->getChildViewsByClass<AvatarView>();
            const std::string& id = machine->model().id;
            const auto way = machine->getChildViewByName("componentHitArea");
            if (std::dynamic_pointer_cast<sorbel::UIButton>(way)->isEnabled())
                open += mascots.empty() ? id + ' ' : '(' + id + ") ";
        }
        return open;
    }

    platform::Shared<PlayerStatsModel> player;
};

platform::Value friendAt(int level, const char* id) {
    return record({{"score", level}, {"user", record({{"id", id}})}});
}

} // namespace

TEST_F(LobbyTest, OpensMachinesOneAfterTheOther) {
    EXPECT_EQ(openMachines(), "(s1g1m1) ");
    player->xp()->setLevel(6);
    wait([&] { return openMachines() == "s1g1m1 (s1g2m1) "; });
    // The next star of a meter that isn't complete is lit, too, and each only once.
    player->xp()->setLevel(6);
    wait([&] { return openMachines() == "s1g1m1 s1g2m1 (s1g3m1) "; });
    advance(5000);
    EXPECT_EQ(player->getSlot("s1g4m1")->progressUnlocked, 1);
    EXPECT_EQ(player->getSlot("s1g4m1")->progressToUnlock, 0);
}

TEST_F(LobbyTest, LeadsIntoAMachineOnceTheTermsAreAccepted) {
    const auto select = [this] {
        // The answer is read without any time passing, so the refusal or the start of the
        // transition has to happen within tell().
        program->bus()->tell(EnterMachine{"s1g1m1", DirectionConstants::FROM_LOBBY_TO_BASE_MODE});
        return screens->isChangingScreen();
    };
    const platform::Shared<TermOfServiceAcceptanceSetting> terms;
    terms->clear();
    terms->isAsked = true;
    EXPECT_FALSE(select());
    terms->setValue("yes");
    EXPECT_TRUE(select());
}

TEST_F(LobbyTest, HearsNothingOnceItsBoardIsGone) {
    platform::Shared<sorbel::MainViewManager>()->exitCurrentScreen();
    // There is no expectation. The test passes if neither the event nor the second after it
    // reaches for the board that is gone.
    program->bus()->tell(FacebookLoggedOut{});
    advance(1000);
}

TEST_F(LobbyTest, ReportsHowLongTheStartTook) {
    std::string stats;
    platform::Shared<Server>()->asked.add([&](const std::string& endpoint, const platform::Record& values) {
        if (endpoint == "stats")
            stats = values.get("stats").text();
    });
    sorbel::IAutoProfiler::instance()->sendAll();
    EXPECT_THAT(stats, testing::HasSubstr(R"("statName": "InitLoading")"));
}

TEST_F(LobbyTest, HasTheMachinesLoadingTextsTakeTurns) {
    // British English has no texts of its own.
    sorbel::TextLocalizer::current()->setCurrentLanguage("ENG_GB");
    std::string texts;
    // The index is kept with the player's slot from one visit to the next. It runs through 2, 3
    // and 4 and then starts again at 2. Each transition has to end before the next visit.
    for (int visit = 0; visit < 4; ++visit) {
        program->bus()->tell(EnterMachine{"s1g1m1", DirectionConstants::FROM_LOBBY_TO_BASE_MODE});
        wait([this] { return !screens->isChangingScreen(); });
        texts += std::to_string(player->getSlot("s1g1m1")->loadingTextIndex) + ' ';
    }
    EXPECT_EQ(texts, "2 3 4 2 ") << "There are three";
}

TEST_F(LobbyTest, WaitsForTheAdvertisementBeforeIt) {
    // With the other listeners gone, only the test holds onDone, and the transition can't go on
    // until it calls end().
    program->bus()->removeEventListeners(ShowInterstitial::TYPE);
    platform::Callback<void()> end;
    program->bus()->on([&](const ShowInterstitial& event) { end = event.onDone; });
    screens->goToScreen({"s1", "", "s2"});
    wait([&] { return static_cast<bool>(end); });
    advance(2000);
    EXPECT_TRUE(screens->isChangingScreen());
    end();
    wait([this] { return screens->getCurrentScreenKey() == "s2" && !screens->isChangingScreen(); });
}

TEST_F(LobbyTest, BringsThePacksThatFeaturesDrawTheirButtonsIn) {
    const platform::Shared<sorbel::IAssetManager> assets;
    const auto hud = std::dynamic_pointer_cast<sorbel::XMLAsset>(assets->asset("lobbyHud", "lobbyHud"));
    // The same pack is named twice, so a piece that asks for a pack already asked for is covered
    // as well.
    for (int piece = 0; piece < 2; ++piece)
        hud->xml().append_child("child").append_attribute("library") = "payTable";
    std::string whenLoaded;
    // Looks at the pack at the moment of the event. The exact text also proves that ScreenLoaded
    // came just twice, once for the suite and once for the machine.
    program->bus()->on<ScreenLoaded>(
        [&] { whenLoaded += assets->assetPack("payTable")->isLoaded() ? "there " : "missing "; });
    screens->goToScreen({"s1", "", "s2"});
    wait([this] { return screens->getCurrentScreenKey() == "s2" && !screens->isChangingScreen(); });
    // They are of no use there.
    enter("s2g1m1");
    EXPECT_EQ(whenLoaded, "there missing ");
}

TEST_F(LobbyTest, ASuiteCanHaveMusicOfItsOwn) {
    const auto isHeard = [](std::string_view music) {
        const auto sounds = platform::Shared<sorbel::AudioEngine>()->allSounds();
        return std::ranges::any_of(sounds, [&](const auto& sound) { return sound->description().name == music; });
    };
    EXPECT_TRUE(isHeard("Music_lobby_loop"));
    EXPECT_FALSE(isHeard("Music_lobby_loop_s2"));
    screens->goToScreen({"s1", "", "s2"});
    wait([&] { return isHeard("Music_lobby_loop_s2"); });
}

TEST(FriendsByLevelTest, SortsFriendsIntoBandsOfTenLevels) {
    // A band is the level divided by ten without the rest: 9 and 5 fall into 0, 10 into 1 and 30
    // into 3. Within a band the lower level comes first, so a stands before d. The player's own id
    // is left out, as are entries without the expected fields, and a band without friends has no
    // entry.
    const FriendsByLevel friends({friendAt(9, "d"), friendAt(14, "me"), friendAt(5, "a"), friendAt(30, "c"),
                                  friendAt(10, "b"), record(), "nonsense"},
                                 "me");
    EXPECT_THAT(friends.bands,
                ElementsAre(Pair(0, ElementsAre("a", "d")), Pair(1, ElementsAre("b")), Pair(3, ElementsAre("c"))));
}

TEST_F(LobbyTest, TheBoardFollowsAScreenThatGrows) {
    player->xp()->setLevel(40);
    advance(20'000);
    const platform::Shared<sorbel::MainViewManager> views;
    const auto board = views->currentScreenView()->getChildViewsByClass<MachineLobbyAreaView>().at(0)->element();
    // The marker's place inside the board is read once, before the size changes. Added to the
    // board's x it gives the right end on the stage: with a marker at 1000, the board would have
    // to stand to the right of -744.
    const double end = board->getChildElementByName("bottomRightScreenBound")->x();
    platform::simulated::resize(*program->stage(), 1024, 768);
    advance(100);
    platform::simulated::resize(*program->stage(), 2436, 1125);
    advance(100);
    constexpr double edgeOfTablet = 256;
    EXPECT_GT(board->x() + end, edgeOfTablet);
}
