#include "sorbel/GameFixture.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/game/ScreenNavigationContext.h"
#include "sorbel/game/ScreenNavigationEvents.h"

using namespace platform;
using namespace sorbel;

namespace {

std::string heard;

class Loader : public Described<Loader, ScreenLoader> {
public:
    void beforeLoad() override { note("before"); }
    void load() override {
        note("load");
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

    static inline bool isSlow = false;
    static inline Loader* waiting = nullptr;

private:
    void note(const char* what) { heard += screenKey() + " " + what + ";"; }
};

/// Is made with the path to its screen.
class Content : public Described<Content, ScreenLayerView> {
public:
    explicit Content(std::shared_ptr<ScreenNavigationPath> path) {
        heard += "layer " + path->direction + ">" + path->destination + ";";
    }
};

class Curtain : public Described<Curtain, TransitionDialogView> {
public:
    using Described::Described;
    void transitionIn(Callback<void()> callback) override { in = callback; }
    void transitionOut(Callback<void()> callback) override {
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
        heard.clear();
        Loader::isSlow = false;
        for (const char* key : {"lobby", "machine"})
            navigation.mapScreenTemplateFactory(key, makeFactory(key));
    }
    std::shared_ptr<ScreenFactory> makeFactory(const char* key) {
        return create<ScreenFactory>(game->context()->injector(), key,
                                     ScreenClasses{.contentLayer = &classOf<Content>(), .loader = &classOf<Loader>()});
    }
    void send(EventType type, std::shared_ptr<Record> data = nullptr) {
        bus().dispatchEvent(TarnelDataEvent(type, std::move(data)));
    }
    std::string screen() const { return manager->currentScreenView() ? manager->currentScreenView()->name() : "none"; }

    std::shared_ptr<MainViewManager> manager = injector().get<MainViewManager>();
    ScreenNavigationContext& navigation = *injector().get<ScreenNavigationContext>();
};

} // namespace

TEST_F(ScreenNavigationTest, ChangesScreensByEventsOfTheBusAndOfViews) {
    send(ScreenNavigationEvents::SET_HOME, record({{"home", "lobby"}}));
    send(ScreenNavigationEvents::GO_HOME);
    EXPECT_EQ(screen(), "lobby");
    EXPECT_EQ(heard, "lobby before;lobby load;layer Go_Home>lobby;");
    EXPECT_FALSE(injector().has<ScreenNavigationPath>());

    heard.clear();
    const std::weak_ptr<View> lobby = manager->currentScreenView();
    manager->currentScreenView()->triggerEvent(ScreenNavigationEvents::LEAVE_SCREEN,
                                               record({{ScreenNavigationKeys::DIRECTION, "machine"}}));
    EXPECT_EQ(screen(), "machine");
    EXPECT_EQ(heard, "machine before;lobby unload;machine load;layer machine>machine;lobby after;");
    advance(40);
    EXPECT_TRUE(lobby.expired());

    heard.clear();
    navigation.onLeaveScreen("", "machine");
    EXPECT_EQ(heard, "machine before;machine unload;machine load;layer machine>machine;machine after;");
}

TEST_F(ScreenNavigationTest, ChangesBehindATransitionDialog) {
    navigation.goToScreen({"", "", "lobby"});
    const auto curtain = create<Curtain>();
    navigation.goToScreen({"lobby", "", "machine"}, curtain);
    EXPECT_EQ(manager->dialogManager().frontMostDialog(), curtain);
    EXPECT_EQ(screen(), "lobby");
    curtain->in();
    EXPECT_EQ(screen(), "lobby");
    curtain->out();
    EXPECT_EQ(screen(), "machine");
    EXPECT_EQ(manager->dialogManager().numDialogs(), 0);
}

TEST_F(ScreenNavigationTest, GoesToTheLatestOfTheScreensAskedForMeanwhile) {
    Loader::isSlow = true;
    navigation.goToScreen({"", "", "machine"});
    Loader::isSlow = false;
    navigation.goToScreen({"", "", "machine"});
    navigation.goToScreen({"", "", "lobby"});
    EXPECT_EQ(screen(), "none");
    Loader::waiting->finish();
    EXPECT_EQ(screen(), "lobby");
}

TEST_F(ScreenNavigationTest, SaysWhatIsMissing) {
    EXPECT_THROW(
        try { navigation.goHome(); } catch (const std::exception& error) {
            EXPECT_STREQ(error.what(), "There is no mapping for the key null");
            throw;
        },
        std::exception);
    const LogRecorder log;
    navigation.setHome("later");
    navigation.goToScreen({"", "", "nowhere"});
    EXPECT_EQ(log.lines,
              (std::vector<std::string>{"later is not yet a mapped screen.", "There is no screen nowhere to go to"}));
    navigation.mapScreenTemplateFactory("later", makeFactory("later"));
    navigation.mapScreenToTemplate("variant", "later");
    navigation.goHome();
    navigation.goToScreen({"", "", "variant"});
    EXPECT_EQ(screen(), "variant");
    EXPECT_EQ(navigation.getCurrentScreenKey(), "later");
    navigation.unmapScreen("later");
    EXPECT_THROW(navigation.goHome(), std::exception);
}
