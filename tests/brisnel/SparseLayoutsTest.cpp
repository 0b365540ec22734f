/*
 * Checks that views cope with a layout from which a child has been removed, replaced or stripped
 * of its name. For each row of the table at the end, the fixture's constructor loads the pack and
 * edits its XML in memory, then the test calls the row's scene function and plays the row's
 * commands. The edit has to come first, because the scene builds its views from that same loaded
 * layout. Scenes open dialogs, add views to the root or send messages on the bus, and advance the
 * clock so that what they started can finish.
 */
#include "brisnel/FeatureFixture.h"
#include "brisnel/account/LoginDialogs.h"
#include "brisnel/agegate/AgeGateDialogs.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/CollectiblesEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "brisnel/common/events/TournamentEvents.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/facebook/FacebookAccount.h"
#include "brisnel/lobby/LobbySlotEntryView.h"
#include "brisnel/lobby/SlotMachineLoadingView.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "brisnel/slots/paytable/PayTablePages.h"
#include "brisnel/store/dialog/PurchaseDialogs.h"
#include "brisnel/store/dialog/StoreView.h"
#include "brisnel/tournaments/dialog/TournamentPopups.h"
#include "brisnel/tournaments/hud/TournamentsHUDView.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/assets/XMLAsset.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/display/view/ScreenView.h"
#include "sorbel/display/view/ViewComponentBuilderDirector.h"

using namespace brisnel;
using platform::create;

namespace {

// Declared ahead because Redrawn holds a pointer to one of its member functions, while the class
// in turn takes Redrawn as its parameter.
class SparseLayoutsTest;

/// Whoever draws a layout anew may leave this out, or draw something else.
struct Redrawn {
    const char* pack;
    const char* name;
    /// Brings up what it would be a part of.
    void (SparseLayoutsTest::*use)();
    /// What the player still gets.
    std::vector<const char*> commands;
    /// A symbol of the pack "ui" that takes its place. Where that is empty, only the name goes.
    const char* instead = nullptr;
};

class SparseLayoutsTest : public FeatureFixture, public testing::WithParamInterface<Redrawn> {
public:
    // The view gets some time on the stage before its state is updated by hand. The rows take away
    // the lock, its hint or the level label in turn, and level 3 must still be told by what is
    // left.
    void useMachineOnBoard() {
        const auto machine = create<LobbySlotEntryView>(get<PlayerStatsModel>().getSlot("s1g2m1"));
        root().addChildView(machine);
        advance(1000);
        machine->updateSlotState();
    }
    void useLoadingScreen() {
        const auto loading =
            create<SlotMachineLoadingView>(get<PlayerStatsModel>().getSlot("s1g1m1"), "s1g1m1_loading_1");
        open(loading);
        platform::simulated::resize(*stage, 800, 600);
        advance(4000);
        loading->loadComplete();
    }
    void useStore() {
        injector().mapSingleton<TopHUDHolds>();
        const auto store = create<StoreView>(ShowStore{.isShort = true});
        open(store);
        const auto offer = create<StoreProductImpl>();
        // The id becomes the name of the offer's node: the rows look for coins_1/labelAmt with
        // 4000 written as 4,000, and for coins_1/btnAmt/label with the price text unchanged.
        offer->id = "coins_1";
        offer->terms.reward = ProductReward{"coins", 4000, ""};
        offer->price.formatted = "$1.99";
        store->showTab();
        store->showOffers({offer});
        store->onBought(ShowStore::COINS);
    }
    // The amount moves when its label is missing: with labelAmt the subtitle reads coins, without
    // it the subtitle reads 4,000 coins.
    void useThanks() {
        open(create<PurchaseConfirmationDialogView>(
            ShowPurchaseConfirmation{.currency = "coins", .amount = 4000, .icon = "coins_1"}));
    }
    void winNothing() {
        get<sorbel::ScreenNavigationContext>().mapScreenTemplateFactory(
            "s1g1m1", create<sorbel::ScreenFactory>(game->context()->injector(), "s1g1m1"));
        // The command comes before the message, so that something is there to answer
        // LeaveFreeSpins. That tells of 8 spins and no winnings, and the row expects the 8 in
        // labelSpinAmt.
        setUp<FreeSpinSetupCommand>();
        bus().tell(LeaveFreeSpins{.slotId = "s1g1m1", .panelsPack = "freeSpins", .spins = 8});
    }
    // Sets up the features before the first message and adds one lucky pack before the bar is
    // toggled, so txtLuckyPacks shows 1. useHurry and useAlbum build on this state.
    void useBar() {
        setUp<TopHUDSetupCommand>();
        setUp<AlertsSetupCommand>();
        setUp<TimedBonusSetupCommand>();
        setUp<CollectiblesSetupCommand>();
        get<PlayerStatsModel>().collectiblesProgress()->addLuckyPacks("s1g1m1", 1);
        bus().tell(ToggleTopHUD{});
        advance(100);
        bus().tell(LobbyEntered{});
        // One message for each currency, as coinIcon and gemIcon are taken away in separate rows.
        // The 2000 that follow give the counters time to show 20,000 and 50.
        for (const std::string_view currency : {CommonIdentifiers::AWARD_COINS, CommonIdentifiers::AWARD_DIAMONDS})
            bus().tell(WinningsCollected{currency});
        advance(2000);
    }
    void useHurry() {
        useBar();
        bus().tell(OpenHurryUpDialog{});
    }
    void useAlbum() {
        const auto screen = create<sorbel::ScreenView>("screen");
        views().addScreen(screen);
        views().enterScreen(screen);
        useBar();
        bus().tell(OpenCollectibles{});
    }
    void usePayTable() {
        // The key is mapped before the page is created, since the director makes the items of the
        // layout by it.
        get<sorbel::ViewComponentBuilderDirector>().mapKeyToClass<PayTablePaysItemView>(
            std::string(CommonIdentifiers::COMPONENT_PAYTABLE_ITEM));
        std::shared_ptr<const proto::MachineModeDescription> machine;
        // machine is read straight after this call, so the callback has to run before getConfig
        // returns; otherwise the loop below would use a null pointer.
        get<ConfigService>().getConfig<proto::MachineModeDescription>(
            "s1g1m1_math", [&](auto config) { machine = std::move(config); });
        proto::PayTablePaysPageConfig pays;
        for (const proto::SymbolCombinationDescription& combination : machine->symbolCombos)
            pays.symbolComboIds.push_back(combination.id);
        root().addChildView(create<PayTablePagePaysView>(
            PayTableMachine{.slotId = "s1g1m1",
                            .resourcesPack = "ui",
                            .model = std::make_shared<const MachineModeDescriptionModel>(machine),
                            .bet = 4000,
                            .coinFactor = 1},
            pays));
        advance(1000);
    }
    void useConnect() {
        get<sorbel::ViewComponentBuilderDirector>().mapKeyToClass<LoginButtonView>("LoginButtonComponent");
        const auto dialog = create<LoginStartDialogView>(OfferLogin{});
        open(dialog);
        // at(0) throws if the dialog made no LoginButtonView, so the mapping above must precede
        // the dialog. Logged out, the button reads Connect.
        dialog->getChildViewsByClass<LoginButtonView>().at(0)->setLoggedIn(false);
    }
    void useReward() { open(create<LoginSuccessRewardDialogView>(LoginEndpointType::FACEBOOK, proto::coins(500'000))); }
    void useChoice() {
        // The endpoint is registered before the dialog that offers its account. Each row removes
        // one of the two games and looks at the other: level 7 comes from the offer, level 1 from
        // the player's own state.
        get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, create<FacebookAccount>());
        open(create<LoginReplaceDataDialogView>(
            OfferToReplaceAccount{LoginEndpointType::FACEBOOK, {.level = 7, .coins = 900}}));
    }
    void useAgeGate() { open(create<AgeGatePopupView>(0)); }
    // Common ground of the tournament scenes. The running one is called dash and the one in the
    // history sprint, so a row can tell by txtTournament which of them is shown.
    void useTournaments() {
        injector().mapSingleton<TopHUDHolds>();
        injector().mapSingleton<ProfilePicLoaderCache>();
        injector().mapSingleton<BuildConfigModel>();
        setUp<TournamentsSetupCommand>();
        const auto account = create<FacebookAccount>();
        account->isSignedIn = false;
        get<LoginModel>().addEndpoint(LoginEndpointType::FACEBOOK, account);
        const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
        // The start lies before now and the end 600,000 after it, so the tournament is running for
        // the whole scene.
        get<TournamentsModel>().readFromMessage({.tournaments = {{.id = "t",
                                                                  .name = "dash",
                                                                  .startTime = now - 1000,
                                                                  .endTime = now + 600'000,
                                                                  .participatingSlots = {"s1g1m1", "s1g2m1"}}}});
        get<PlayerTournamentHistoryModel>().readFromServerHistory({{.id = "f", .name = "sprint", .claimed = true}});
    }
    void useTournamentList() {
        useTournaments();
        bus().tell(ShowTournaments{});
        advance(1000);
    }
    void useTournamentHistory() {
        useTournaments();
        bus().tell(ShowTournaments{.tab = ShowTournaments::history});
        advance(1000);
    }
    void useTournamentEnd() {
        useTournaments();
        open(create<TournamentEndedDialogView>("s1g1m1", "t", 50));
    }
    void useTournamentBar() {
        useTournaments();
        const auto row = create<TournamentsHUDPlayerInfoView>();
        root().addChildView(row);
        advance(1000);
        // The points are set to 700 and the animation of 300 comes after; the row without
        // pointEffect expects 700 to stay.
        row->update(2, 700);
        row->coinUpdateAnimation(300);
        const auto bar = create<TournamentsHUDView>("s1g1m1", TournamentsHUDView::Panes::all);
        root().addChildView(bar);
        advance(1000);
        bar->appear();
        bar->showMoreView(true);
    }

protected:
    /// Changes the layout before that is first used.
    SparseLayoutsTest() {
        // gtest sets the parameter before it constructs the fixture, so GetParam() works here. The
        // callback has nothing to do, as the 100 that pass let the loading finish before the asset
        // is fetched.
        _pack->load([](const auto*) {});
        advance(100);
        // The match by target also finds nodes that point at the child by name, which would have
        // nothing to act on if the child alone were removed.
        const std::string named = fmt::format("//*[@name='{}' or @target='{}']", GetParam().name, GetParam().name);
        const auto layout = std::dynamic_pointer_cast<sorbel::XMLAsset>(
            get<sorbel::IAssetManager>().asset(GetParam().pack, GetParam().pack));
        for (const auto& found : layout->xml().select_nodes(named.c_str())) {
            pugi::xml_node child = found.node();
            // Null removes the node, an empty string takes only its name, and another string
            // redirects its reference.
            if (!GetParam().instead) {
                found.parent().remove_child(child);
            } else if (!*GetParam().instead) {
                // Nodes that only target the child may have no reference, and those keep their
                // attributes.
                if (child.attribute("reference"))
                    child.remove_attribute("name");
            } else {
                // The name stays, so the path coins_1/btnAmt still leads to the button once
                // greenButton is drawn for it.
                child.attribute("reference") = GetParam().instead;
                child.append_attribute("library") = "ui";
            }
        }
    }

private:
    void open(const std::shared_ptr<sorbel::UIDialogView>& dialog) {
        views().dialogManager().openDialogInFront(dialog);
        advance(1000);
    }

    // Made before the constructor body runs and kept until the fixture goes, so the edited layout
    // is held through the whole test.
    const std::shared_ptr<sorbel::PackHold> _pack =
        create<sorbel::PackHold>(injector().get<sorbel::IAssetManager>(), GetParam().pack);
};

} // namespace

TEST_P(SparseLayoutsTest, TheGameDoesWithout) {
    (this->*GetParam().use)();
    for (const char* command : GetParam().commands)
        play(command);
}

using Sparse = SparseLayoutsTest;
// The last argument names each test by pack and child, so a pair may appear only once: gtest
// refuses duplicate names. Commands run in order, and the podium row pages from dash to sprint.
INSTANTIATE_TEST_SUITE_P(
    Children, SparseLayoutsTest,
    testing::Values(
        Redrawn{"lobbyHud", "lockedArea", &Sparse::useMachineOnBoard, {"expect txtLevel 3", "! tap lockedArea"}},
        Redrawn{"lobbyHud", "lockedHint", &Sparse::useMachineOnBoard, {"tap lockedArea", "expect txtLevel 3"}},
        Redrawn{"lobbyHud", "txtLevel", &Sparse::useMachineOnBoard, {"tap lockedArea", "expect txtOpensAt level 3"}},
        Redrawn{"loading", "btnBack", &Sparse::useLoadingScreen, {"expect labelLoadingText"}},
        Redrawn{"store", "anchorFewOffers", &Sparse::useStore, {"expect coins_1/labelAmt 4,000"}},
        Redrawn{"store", "txtReason", &Sparse::useStore, {"expect coins_1/labelAmt 4,000"}},
        Redrawn{"store", "btnAmt", &Sparse::useStore, {"expect coins_1/btnAmt/label $1.99"}, "greenButton"},
        Redrawn{"store", "anchorCurrency", &Sparse::useThanks, {"expect labelAmt 4,000", "expect labelSubtitle coins"}},
        Redrawn{"store", "labelAmt", &Sparse::useThanks, {"expect labelSubtitle 4,000 coins"}},
        Redrawn{"freeSpins", "PositionFreespinsNothing", &Sparse::winNothing, {"expect labelSpinAmt 8"}},
        Redrawn{"globalHud", "outage", &Sparse::useBar, {"expect txt_Currency_Primary 20,000"}},
        Redrawn{"globalHud", "coinIcon", &Sparse::useBar, {"expect txt_Currency_Primary 20,000"}},
        Redrawn{"globalHud", "gemIcon", &Sparse::useBar, {"expect txt_Currency_Secondary 50"}},
        Redrawn{"globalHud", "packCount", &Sparse::useBar, {"expect txtLuckyPacks 1"}, ""},
        Redrawn{"timedBonus", "gift", &Sparse::useBar, {"tap collectionsButtonGo"}},
        Redrawn{"timedBonus", "animClock", &Sparse::useHurry, {"tap btnAccept"}},
        Redrawn{"collectibles", "packCount", &Sparse::useAlbum, {"tap btnLuckyPacks"}},
        Redrawn{"payTable", "txtBet", &Sparse::usePayTable, {"expect payTableMajor1/txtAmtA1"}},
        Redrawn{"login", "logo", &Sparse::useConnect, {"expect button/label Connect"}},
        Redrawn{"login", "network", &Sparse::useConnect, {"expect button/label Connect"}},
        Redrawn{"login", "labelReward", &Sparse::useReward, {"tap btnContinue"}},
        Redrawn{"login", "thisGame", &Sparse::useChoice, {"expect otherGame/labelLevel 7"}},
        Redrawn{"login", "otherGame", &Sparse::useChoice, {"expect thisGame/labelLevel 1"}},
        Redrawn{"popupsUserFeedback", "anchorSlider", &Sparse::useAgeGate, {"drag btnSlider 60 0", "tap btnAccept"}},
        Redrawn{"tournaments", "btnConnect", &Sparse::useTournamentHistory, {"expect txtTournament sprint"}},
        Redrawn{"tournaments", "expandButton", &Sparse::useTournamentList, {"expect txtTournament dash"}},
        Redrawn{"tournaments", "slotButton", &Sparse::useTournamentList, {"expect txtTournament dash"}, ""},
        Redrawn{"tournaments",
                "podium",
                &Sparse::useTournamentList,
                {"expect txtTournament dash", "tap btnPage02", "expect txtTournament sprint"}},
        Redrawn{"popupsTournaments", "info", &Sparse::useTournamentEnd, {"tap btnKeepPlaying"}},
        Redrawn{"tournamentsHud", "pointEffect", &Sparse::useTournamentBar, {"expect txt_pointsAmount 700"}},
        Redrawn{"tournamentsHud", "txtName", &Sparse::useTournamentBar, {"expect btnClose"}}),
    [](const auto& child) { return fmt::format("{}_{}", child.param.pack, child.param.name); });
