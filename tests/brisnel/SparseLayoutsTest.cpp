#include "brisnel/FeatureFixture.h"
#include "brisnel/lobby/LobbySlotEntryView.h"
#include "brisnel/lobby/SlotMachineLoadingView.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "brisnel/store/dialog/PurchaseDialogs.h"
#include "brisnel/store/dialog/StoreView.h"
#include "platform/display/SimulatedInput.h"
#include "sorbel/assets/XMLAsset.h"

using namespace brisnel;
using platform::create;

namespace {

class SparseLayoutsTest;

/// Whoever draws a layout anew may leave this out, or draw something else.
struct Redrawn {
    const char* pack;
    const char* name;
    /// Brings up what it would be a part of.
    void (SparseLayoutsTest::*use)();
    /// What the player still gets.
    std::vector<const char*> commands;
    /// A symbol of the pack "ui" that takes its place.
    const char* instead = nullptr;
};

class SparseLayoutsTest : public FeatureFixture, public testing::WithParamInterface<Redrawn> {
public:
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
        EXPECT_TRUE(loading->isBlockingBackKey());
        loading->loadComplete();
    }
    void useStore() {
        injector().mapSingleton<TopHUDHolds>();
        const auto store = create<StoreView>(ShowStore{.isShort = true});
        open(store);
        const auto offer = create<StoreProductImpl>();
        offer->id = "coins_1";
        offer->terms.reward = ProductReward{"coins", 4000, ""};
        offer->price.formatted = "$1.99";
        store->showTab();
        store->showOffers({offer});
        store->onBought(ShowStore::COINS);
    }
    void useThanks() {
        open(create<PurchaseConfirmationDialogView>(
            ShowPurchaseConfirmation{.currency = "coins", .amount = 4000, .icon = "coins_1"}));
    }
    void winNothing() {
        get<sorbel::ScreenNavigationContext>().mapScreenTemplateFactory(
            "s1g1m1", create<sorbel::ScreenFactory>(game->context()->injector(), "s1g1m1"));
        setUp<FreeSpinSetupCommand>();
        bus().tell(LeaveFreeSpins{.slotId = "s1g1m1", .panelsPack = "freeSpins", .spins = 8});
    }

protected:
    /// Changes the layout before that is first used.
    SparseLayoutsTest() {
        _pack->load([](const auto*) {});
        advance(100);
        const std::string named = fmt::format("//*[@name='{}' or @target='{}']", GetParam().name, GetParam().name);
        const auto layout = std::dynamic_pointer_cast<sorbel::XMLAsset>(
            get<sorbel::IAssetManager>().asset(GetParam().pack, GetParam().pack));
        for (const auto& found : layout->xml().select_nodes(named.c_str())) {
            if (!GetParam().instead) {
                found.parent().remove_child(found.node());
                continue;
            }
            found.node().attribute("reference") = GetParam().instead;
            found.node().append_attribute("library") = "ui";
        }
    }

private:
    void open(const std::shared_ptr<sorbel::UIDialogView>& dialog) {
        views().dialogManager().openDialogInFront(dialog);
        advance(1000);
    }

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
        Redrawn{"freeSpins", "PositionFreespinsNothing", &Sparse::winNothing, {"expect labelSpinAmt 8"}}),
    [](const auto& child) { return std::string(child.param.name); });
