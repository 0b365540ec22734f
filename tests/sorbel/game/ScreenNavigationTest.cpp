/*
 * Follows screen changes through loaders, layers and transition dialogs, including those that fail
 * or are abandoned. The mock classes write each step into the shared string steps, so tests can
 * check the order in which the old screen is taken down and the new one built. Slow loaders, slow
 * layers and the curtain stop a change halfway and let the test continue it by hand. After a
 * failure the navigation is expected to return to a usable screen, or to none when there was none
 * before.
 */
#include "platform/runtime/Error.h"
#include "sorbel/GameFixture.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/game/ScreenNavigationContext.h"
#include "sorbel/game/ScreenNavigationEvents.h"

#include <gmock/gmock.h>

using namespace platform;
using namespace sorbel;

namespace {

// Global because loaders and layers are made by the factory and can't be handed anything by a
// test. The fixture clears it.
std::string steps;

// Stands for a screen's loader. It completes within load() unless isSlow is set; then a test ends
// the wait through waiting, with finish() or giveUp().
class Loader : public Described<Loader, ScreenLoader> {
public:
    void beforeLoad() override { note("before"); }
    void load() override {
        note("load");
        // Set before finish(), because finishing can lead straight to the load of another screen,
        // whose loader must then be the one kept here. The pointer doesn't own the loader.
        waiting = this;
        if (!isSlow)
            finish();
    }
    void unload() override {
        note("unload");
        ScreenLoader::unload();
    }
    void afterUnload() override { note("after"); }
    void finish() { loadComplete(); }
    void giveUp() { loadFailed("no pack"); }

    static inline bool isSlow = false;
    static inline Loader* waiting = nullptr;

private:
    void note(const char* what) { steps += screenKey() + " " + what + ";"; }
};

/// Is made with the path to its screen.
class Content : public Described<Content, ScreenLayerView> {
public:
    Content() {
        // The path can be injected only while the screen is being made; tests check that its
        // mapping is gone afterwards.
        const platform::Shared<ScreenNavigationPath> path;
        steps += "layer " + path->direction + ">" + path->destination + ";";
    }
};

// One way for a screen to fail: the classes that cause it, an optional step to take while the load
// is open, and a part of the line expected in the log.
struct Fault {
    const char* what;
    ScreenClasses classes;
    /// What happens while the screen is loaded.
    std::function<void()> later = nullptr;
    const char* logged;
};

class ThrowingLoader : public Described<ThrowingLoader, ScreenLoader> {
public:
    void load() override { throw Error("no disk"); }
};

class EarlyThrowingLoader : public Described<EarlyThrowingLoader, ScreenLoader> {
public:
    void beforeLoad() override { throw Error("no room"); }
    void load() override {}
};

/// Can be entered, and makes trouble when it is to go.
class ClingingLoader : public Described<ClingingLoader, ScreenLoader> {
public:
    void load() override { loadComplete(); }
    void unload() override { throw Error("still needed"); }
    void afterUnload() override { throw Error("still needed"); }
};

class ClingingLayer : public Described<ClingingLayer, ScreenLayerView> {
public:
    void dispose() override { throw Error("still here"); }
};

class ThrowingLayer : public Described<ThrowingLayer, ScreenLayerView> {
public:
    ThrowingLayer() { throw Error("no art"); }
};

class NeedyLayer : public Described<NeedyLayer, ScreenLayerView> {
    // No test maps Loader in the injector, so making this layer fails with a missing dependency.
    Shared<Loader> _missing;
};

/// Like a layer that a member is missing of.
class UnmadeLayer : public Described<UnmadeLayer, ScreenLayerView> {
protected:
    // Disposing of itself while being created leaves the factory with a view that can't be used,
    // though nothing is thrown.
    void onCreated() override { dispose(); }
};

/// Waits for its packs.
class SlowLayer : public Described<SlowLayer, ScreenLayerView> {
public:
    // The layer made last, not owned. Disposing of it from outside plays the part of a pack that
    // turns out damaged.
    static inline SlowLayer* waiting = nullptr;

protected:
    void onCreated() override { waiting = this; }
};

// A transition dialog that stores its callbacks instead of animating, so a test decides when the
// old screen is covered and when the curtain opens.
class Curtain : public Described<Curtain, TransitionDialogView> {
public:
    using Described::Described;
    void transitionIn(Callback<void()> callback) override { in = callback; }
    void transitionOut(Callback<void()> callback) override {
        // The callback comes before close(), since a dialog that closes before its part is done
        // calls off the change.
        out = [this, callback] {
            callback();
            close();
        };
    }
    Callback<void()> in;
    Callback<void()> out;
};

class ScreenNavigationTest : public GameFixture {
protected:
    ScreenNavigationTest() {
        steps.clear();
        // Static and thus left over from the test before, like steps.
        Loader::isSlow = false;
        for (const char* key : {"lobby", "machine"})
            navigation.mapScreenTemplateFactory(key, makeFactory(key));
    }
    std::shared_ptr<ScreenFactory> makeFactory(const char* key) {
        return create<ScreenFactory>(game->context()->injector(), key,
                                     ScreenClasses{.contentLayer = &classOf<Content>(), .loader = &classOf<Loader>()});
    }
    // Can be called repeatedly with other classes; the new factory takes the place of the former
    // one for the key "broken".
    void mapBroken(ScreenClasses classes) {
        navigation.mapScreenTemplateFactory("broken",
                                            create<ScreenFactory>(game->context()->injector(), "broken", classes));
    }
    std::string screen() const { return manager->currentScreenView() ? manager->currentScreenView()->name() : "none"; }

    std::shared_ptr<MainViewManager> manager = injector().get<MainViewManager>();
    ScreenNavigationContext& navigation = *injector().get<ScreenNavigationContext>();
};

} // namespace

TEST_F(ScreenNavigationTest, ChangesScreensByEventsOfTheBusAndOfViews) {
    bus().tell(SetHome{"lobby"});
    bus().tell(GoHome{});
    EXPECT_EQ(screen(), "lobby");
    // The layer is made after its loader is done, and the path names the way taken, Go_Home, as
    // well as the screen.
    EXPECT_EQ(steps, "lobby before;lobby load;layer Go_Home>lobby;");
    EXPECT_FALSE(injector().has<ScreenNavigationPath>());

    steps.clear();
    const std::weak_ptr<View> lobby = manager->currentScreenView();
    manager->currentScreenView()->triggerEvent(LeaveScreen::TYPE, record({{LeaveScreen::DIRECTION, "machine"}}));
    EXPECT_EQ(screen(), "machine");
    // The order matters: the new loader prepares first, the old one unloads before the new one
    // loads, and the old one's afterUnload waits until the new layer exists. As no destination was
    // given, the direction "machine" also serves as one.
    EXPECT_EQ(steps, "machine before;lobby unload;machine load;layer machine>machine;lobby after;");
    advance(40);
    // Nothing may hold on to the old view after the next frames, or each change would leak a
    // screen.
    EXPECT_TRUE(lobby.expired());

    steps.clear();
    navigation.onLeaveScreen("", "machine");
    // Going to the screen one is already on is a full change, so the same key appears as both old
    // and new.
    EXPECT_EQ(steps, "machine before;machine unload;machine load;layer machine>machine;machine after;");
}

TEST_F(ScreenNavigationTest, ChangesBehindATransitionDialog) {
    navigation.goToScreen({"", "", "lobby"});
    const auto curtain = create<Curtain>();
    navigation.goToScreen({"lobby", "", "machine"}, curtain);
    EXPECT_EQ(manager->dialogManager().frontMostDialog(), curtain);
    EXPECT_EQ(screen(), "lobby");
    curtain->in();
    // Covering the screen starts the change, but the lobby stays the current view until the
    // curtain begins to open.
    EXPECT_EQ(screen(), "lobby");
    curtain->out();
    EXPECT_EQ(screen(), "machine");
    EXPECT_EQ(manager->dialogManager().numDialogs(), 0);
}

TEST_F(ScreenNavigationTest, GoesToTheLatestOfTheScreensAskedForMeanwhile) {
    Loader::isSlow = true;
    navigation.goToScreen({"", "", "machine"});
    // Affects the loaders that come later; the one already under way still waits for finish().
    Loader::isSlow = false;
    navigation.goToScreen({"", "", "machine"});
    // Replaces the machine asked for one line before: a single wish is remembered, the latest.
    navigation.goToScreen({"", "", "lobby"});
    EXPECT_EQ(screen(), "none");
    Loader::waiting->finish();
    EXPECT_EQ(screen(), "lobby");
}

TEST_F(ScreenNavigationTest, WhoeverHearsOfAChangeCanGiveItUp) {
    navigation.setHome("lobby");
    navigation.goHome();
    // Asks canGiveUp first, because the signals may arrive at a moment when there is no change to
    // give up.
    const auto giveUp = [this] {
        if (navigation.canGiveUp())
            navigation.giveUp();
    };
    navigation.signalScreenEntered.addOnce([&](const std::string&, double) { giveUp(); });
    navigation.goToScreen({"", "", "machine"});
    EXPECT_EQ(screen(), "lobby");
    navigation.signalScreenLeft.addOnce(giveUp);
    steps.clear();
    navigation.goToScreen({"", "", "machine"});
    EXPECT_EQ(screen(), "lobby");
    // The machine is given up before its beforeLoad, yet gets afterUnload so that it can clean up.
    // The way home then enters the lobby anew, even though it was the screen being left.
    EXPECT_EQ(steps, "machine after;lobby before;lobby unload;lobby load;layer Go_Home>lobby;lobby after;");
}

TEST_F(ScreenNavigationTest, SaysWhatIsMissing) {
    // Rethrows after comparing the message, so that the type and the text are both checked.
    EXPECT_THROW(
        try { navigation.goHome(); } catch (const std::exception& error) {
            EXPECT_STREQ(error.what(), "There is no mapping for the key null");
            throw;
        },
        std::exception);
    const LogRecorder log;
    // Naming a home that isn't mapped yet merely logs a line, as the mapping may follow later. An
    // unknown destination is also logged and leaves the screen as it is.
    navigation.setHome("later");
    navigation.goToScreen({"", "", "nowhere"});
    EXPECT_EQ(log.lines,
              (std::vector<std::string>{"later is not yet a mapped screen.", "There is no screen nowhere to go to"}));
    navigation.mapScreenTemplateFactory("later", makeFactory("later"));
    navigation.mapScreenToTemplate("variant", "later");
    navigation.goHome();
    navigation.goToScreen({"", "", "variant"});
    EXPECT_EQ(screen(), "variant");
    // The view bears the name of the variant, while the screen key is that of the template it is
    // built from.
    EXPECT_EQ(navigation.getCurrentScreenKey(), "later");
    navigation.unmapScreen("later");
    EXPECT_THROW(navigation.goHome(), std::exception);
}

TEST_F(ScreenNavigationTest, GoesBackWhenAScreenFails) {
    const Class& loader = classOf<Loader>();
    const Fault faults[] = {
        {"a loader throws", {.loader = &classOf<ThrowingLoader>()}, nullptr, "no disk"},
        {"a loader throws early", {.loader = &classOf<EarlyThrowingLoader>()}, nullptr, "no room"},
        {"a loader gives up", {.loader = &loader}, [] { Loader::waiting->giveUp(); }, "no pack"},
        {"a layer throws", {.contentLayer = &classOf<ThrowingLayer>()}, nullptr, "no art"},
        {"a layer throws late",
         {.contentLayer = &classOf<ThrowingLayer>(), .loader = &loader},
         [] { Loader::waiting->finish(); },
         "no art"},
        {"a dependency is missing", {.contentLayer = &classOf<NeedyLayer>()}, nullptr, "Nothing is mapped to"},
        {"a layer can't be made", {.uiLayer = &classOf<UnmadeLayer>()}, nullptr, "its view could not be made"},
        {"a pack is damaged",
         {.contentLayer = &classOf<SlowLayer>()},
         [] { SlowLayer::waiting->dispose(); },
         "its view could not be made"},
    };
    std::string failed;
    // Appended rather than assigned, so a failure reported twice would show as "brokenbroken".
    bus().on([&](const ScreenFailed& event) { failed += event.screen; });
    navigation.setHome("lobby");
    for (const Fault& fault : faults) {
        SCOPED_TRACE(fault.what);
        const LogRecorder log;
        failed.clear();
        mapBroken(fault.classes);
        navigation.goToScreen({"", "", "machine"});
        // Slow for the broken screen alone. The machine before it has to arrive at once, and the
        // switch goes back before later() runs, because returning to the machine loads it again
        // and nobody would finish that load.
        Loader::isSlow = fault.later != nullptr;
        navigation.goToScreen({"", "", "broken"});
        Loader::isSlow = false;
        if (fault.later)
            fault.later();
        EXPECT_EQ(screen(), "machine");
        EXPECT_EQ(navigation.getCurrentScreenKey(), "machine");
        EXPECT_EQ(failed, "broken");
        EXPECT_THAT(log.lines, testing::Contains(testing::HasSubstr(fault.logged)));
        // A path left behind would be injected into whatever is made next.
        EXPECT_FALSE(injector().has<ScreenNavigationPath>());
        // The navigation must not be stuck after the failure; another change has to go through.
        navigation.goHome();
        EXPECT_EQ(screen(), "lobby");
    }
}

TEST_F(ScreenNavigationTest, LeavesAScreenWhoseEndFails) {
    int errors = 0;
    loop.uncaughtError.add([&](UncaughtError& error) {
        ++errors;
        // Marks the error as dealt with, so the loop doesn't treat it as unhandled.
        error.isHandled = true;
    });
    mapBroken({.contentLayer = &classOf<ClingingLayer>(), .loader = &classOf<ClingingLoader>()});
    navigation.goToScreen({"", "", "broken"});
    EXPECT_EQ(screen(), "broken");
    navigation.goToScreen({"", "", "machine"});
    EXPECT_EQ(screen(), "machine");
    // One each from unload(), afterUnload() and the layer's dispose(). Every one is reported and
    // none stops the steps that follow it.
    EXPECT_EQ(errors, 3);
}

/// What a loader says later concerns nobody, even if it was visited many times.
TEST_F(ScreenNavigationTest, HearsALoaderOnlyWhileItsScreenIsComing) {
    navigation.goToScreen({"", "", "machine"});
    Loader* const former = Loader::waiting;
    navigation.goToScreen({"", "", "lobby"});
    const LogRecorder log;
    former->giveUp();
    // The listener is taken off when the screen has arrived, otherwise each visit would add
    // another.
    EXPECT_FALSE(former->signalLoadFailed.hasListeners());
    Loader::isSlow = true;
    navigation.goToScreen({"", "", "lobby"});
    // Another screen is on its way at this moment, and the old loader's failure must not be taken
    // for its failure.
    former->giveUp();
    Loader::waiting->finish();
    EXPECT_EQ(screen(), "lobby");
    EXPECT_EQ(log.lines, std::vector<std::string>());
}

TEST_F(ScreenNavigationTest, HasEveryLoaderGiveBackWhatItTookForAFailure) {
    navigation.goToScreen({"", "", "lobby"});
    mapBroken({.contentLayer = &classOf<ThrowingLayer>(), .loader = &classOf<Loader>()});
    steps.clear();
    navigation.goToScreen({"", "", "broken"});
    // The layer throws after the load, so the broken loader goes through unload and afterUnload
    // although its screen never appeared. The lobby had been unloaded already and is therefore
    // loaded again, this time with the direction Go_Back.
    EXPECT_EQ(steps, "broken before;lobby unload;broken load;broken unload;broken after;lobby after;"
                     "lobby before;lobby load;layer Go_Back>lobby;");
}

TEST_F(ScreenNavigationTest, PrefersWhatWasAskedForMeanwhileToGoingBack) {
    navigation.goToScreen({"", "", "lobby"});
    mapBroken({.contentLayer = &classOf<SlowLayer>()});
    navigation.goToScreen({"", "", "broken"});
    navigation.goToScreen({"", "", "machine"});
    // The failure would lead back to the lobby, but the machine was asked for in the meantime and
    // wins.
    SlowLayer::waiting->dispose();
    EXPECT_EQ(screen(), "machine");
}

TEST_F(ScreenNavigationTest, CanTryAgainWhenThereIsNoScreenToGoBackTo) {
    mapBroken({.contentLayer = &classOf<ThrowingLayer>()});
    navigation.setHome("broken");
    navigation.goHome();
    EXPECT_FALSE(navigation.hasScreen());
    // The same key with default classes, which can be made. The failed attempt must not block this
    // one.
    mapBroken({});
    navigation.goHome();
    EXPECT_EQ(screen(), "broken");
}

TEST_F(ScreenNavigationTest, StaysWhenTheTransitionDialogClosesEarly) {
    bool isIntended = false;
    bus().on([&](const ScreenFailed& event) { isIntended = event.isIntended; });
    navigation.goToScreen({"", "", "lobby"});
    // The view itself is kept for comparison, as the name alone wouldn't show whether the lobby
    // had been rebuilt.
    const auto lobby = manager->currentScreenView();
    const auto first = create<Curtain>();
    navigation.goToScreen({"lobby", "", "machine"}, first);
    first->close();
    EXPECT_EQ(manager->currentScreenView(), lobby);
    // The event tells a change that was called off on purpose from one that broke down.
    EXPECT_TRUE(isIntended);
    // It has ended by now.
    navigation.goToScreen({"lobby", "", "machine"}, first);
    // A dialog that has ended can't cover anything, so the change doesn't take place.
    EXPECT_EQ(manager->currentScreenView(), lobby);

    // While the next screen is loaded.
    const auto second = create<Curtain>();
    Loader::isSlow = true;
    navigation.goToScreen({"lobby", "", "machine"}, second);
    second->in();
    Loader* const late = Loader::waiting;
    Loader::isSlow = false;
    second->close();
    EXPECT_EQ(screen(), "lobby");
    // The loader finishes after its change was called off, and must not bring the machine in.
    late->finish();
    EXPECT_EQ(screen(), "lobby");

    // When there is nothing left to cover.
    const auto third = create<Curtain>();
    navigation.goToScreen({"lobby", "", "machine"}, third);
    third->in();
    third->close();
    // The machine was loaded as soon as the curtain was down, so closing early now completes the
    // change instead of undoing it.
    EXPECT_EQ(screen(), "machine");
}

TEST_F(ScreenNavigationTest, CanBeLeftInTheMiddleOfAChange) {
    const LogRecorder log;
    navigation.goToScreen({"", "", "lobby"});
    const auto curtain = create<Curtain>();
    navigation.goToScreen({"lobby", "", "machine"}, curtain);
    // Leaves without a next screen: the waiting curtain is disposed of and the lobby goes too.
    navigation.justUnloadScreen();
    EXPECT_TRUE(curtain->isDisposed());
    EXPECT_FALSE(navigation.hasScreen());

    Loader::isSlow = true;
    navigation.goToScreen({"", "", "machine"});
    navigation.goToScreen({"", "", "lobby"});
    Loader::isSlow = false;
    // Still the machine's loader, since the wish for the lobby is queued and has loaded nothing so
    // far.
    Loader* const late = Loader::waiting;
    navigation.justUnloadScreen();
    late->finish();
    // Neither the late loader nor the queued lobby may bring a screen after the navigation was
    // left, but a new request works as before.
    EXPECT_FALSE(navigation.hasScreen());
    navigation.goToScreen({"", "", "lobby"});
    EXPECT_EQ(screen(), "lobby");
    EXPECT_EQ(log.lines, std::vector<std::string>());
}

TEST_F(ScreenNavigationTest, RefusesALoaderOfAnotherKind) {
    try {
        // The class is checked when the screen is mapped, so the mistake shows at once and not on
        // the first visit.
        mapBroken({.loader = &classOf<SlowLayer>()});
        FAIL();
    } catch (const Error& error) {
        EXPECT_STREQ(error.what(), "SlowLayer, which is to load the screen broken, is not a ScreenLoader");
    }
}
