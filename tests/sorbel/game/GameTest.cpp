/*
 * Runs the whole game on a simulated stage and checks its frame: fitting the window, ticking,
 * pausing, the back key, mediators and error dialogs. Badge and BadgeMediator are the probes, the
 * first summing up the time it is ticked with, the second writing its coming and going into the
 * shared string mediated. Tests that depend on the device or the build set these first and then
 * call start again.
 */
#include "platform/display/SimulatedInput.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Device.h"
#include "platform/runtime/Error.h"
#include "platform/tween/Playable.h"
#include "sorbel/GameFixture.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/game/GameEvents.h"

using namespace platform;
using namespace sorbel;

namespace {

class Badge : public Described<Badge, ContainerView> {
public:
    using Described::Described;
    void onTick(std::uint32_t deltaMs) override { passed += deltaMs; }
    std::uint32_t passed = 0;
    // Called from within onRegister, so a test can change the tree while mediators are still being
    // handed out.
    std::function<void()> whenMediated;
};

// Holds "+name" for a mediator registered and "-name" for one removed. It outlives a test, so each
// test that reads it clears it first.
std::string mediated;

class BadgeMediator : public Described<BadgeMediator, Mediator> {
public:
    void onRegister() override {
        // Noted before the hook runs, so that mediators made inside the hook appear after this
        // one.
        mediated += "+" + _badge->name();
        if (_badge->whenMediated)
            _badge->whenMediated();
    }
    void onRemove() override { mediated += "-" + _badge->name(); }

private:
    Shared<Badge> _badge;
};

class GameTest : public GameFixture {
protected:
    // The current device is global and some tests change the profile; without this the next test
    // would inherit it.
    ~GameTest() override { Device::current() = Device::of(Device::Profile::desktop); }

    std::shared_ptr<Badge> addBadge(const char* name = "") {
        auto badge = create<Badge>(name);
        root().addChildView(badge);
        return badge;
    }
};

} // namespace

TEST_F(GameTest, FitsTheArtIntoEveryWindow) {
    // At least 512 by 384 units stay visible, and the scale is the smaller of width / 512 and
    // height / 384. For 1280 by 1024 that is 2.5, hence 512 by 409.6. The last two cases meet a
    // limit: 960 by 1080 would show 576 units in height but gets 416, and 2400 by 600 would show
    // 1536 in width but gets 1152.
    const struct {
        int width, height;
        Device::Profile profile;
        Rect viewport;
    } cases[] = {
        {1136, 640, Device::Profile::desktop, {-340.8, -192, 681.6, 384}},
        {1024, 768, Device::Profile::desktop, {-256, -192, 512, 384}},
        {1280, 1024, Device::Profile::desktop, {-256, -204.8, 512, 409.6}},
        {960, 1080, Device::Profile::android, {-256, -208, 512, 416}},
        {2400, 600, Device::Profile::desktop, {-576, -192, 1152, 384}},
    };
    for (const auto& window : cases) {
        Device::current() = Device::of(window.profile);
        start({}, window.width, window.height);
        const Rect& seen = root().viewport();
        EXPECT_DOUBLE_EQ(seen.x, window.viewport.x);
        EXPECT_DOUBLE_EQ(seen.y, window.viewport.y);
        EXPECT_DOUBLE_EQ(seen.width, window.viewport.width);
        EXPECT_DOUBLE_EQ(seen.height, window.viewport.height);
        // The viewport has its origin in the middle, so the root is moved right by half the
        // visible width.
        EXPECT_DOUBLE_EQ(root().element()->x(), -seen.x);
    }
}

TEST_F(GameTest, KeepsTheMiddleWhenTheWindowChanges) {
    const auto badge = addBadge();
    simulated::resize(*stage, 1136, 640);
    advance(100);
    // Half of the visible width: 640 / 384 is the scale, and 1136 divided by it gives 681.6.
    EXPECT_NEAR(root().element()->x(), 340.8, 1e-9);
    EXPECT_NEAR(badge->viewport().width, 681.6, 1e-9);
}

TEST_F(GameTest, TicksByTheClampedTimeAndNotWhilePaused) {
    int paused = 0;
    bus().on<GamePaused>([&] {
        ++paused;
        // The throw shows that one failing listener doesn't keep the pause from being completed.
        throw Error("A listener's own fault");
    });
    root().bindEvent(GamePaused::TYPE, [&] { ++paused; });
    const auto badge = addBadge();
    badge->bindEvent(GamePaused::TYPE, [&] { ++paused; });
    advance(500);
    EXPECT_NEAR(badge->passed, 500, 20);

    const double rate = stage->frameRate();
    Application::current().dispatchEvent(Event(Application::deactivate));
    Application::current().dispatchEvent(Event(Application::deactivate));
    // Three listeners count and two deactivations were sent, but the sum is 2: a game that is
    // already paused isn't paused again.
    EXPECT_EQ(paused, 2);
    // The stage slows down to one frame a second, and even these frames must not tick the views.
    EXPECT_EQ(stage->frameRate(), 1);
    badge->passed = 0;
    advance(5000);
    EXPECT_EQ(badge->passed, 0);

    Application::current().dispatchEvent(Event(Application::activate));
    EXPECT_EQ(stage->frameRate(), rate);
    advance(40);
    // The 5000 ms spent in the pause count as no more than 1000, so views don't leap ahead. With
    // up to 40 ms of normal frames the sum lies between 1000 and 1040.
    EXPECT_GE(badge->passed, 1000);
    EXPECT_LE(badge->passed, 1040);
}

TEST_F(GameTest, GoesOnBesideAViewThatFailsInEveryFrame) {
    class Faulty : public Described<Faulty, ContainerView> {
    public:
        void onTick(std::uint32_t) override { throw Error("A view's own fault"); }
    };
    root().addChildView(create<Faulty>());
    bool isCalled = false;
    // Due after 0.1 s, well within the 200 ms advanced, during which the faulty view throws from
    // its tick.
    delayedCall(0.1, [&] { isCalled = true; });
    advance(200);
    EXPECT_TRUE(isCalled);
}

TEST_F(GameTest, StaysWhenSomebodyAnswersTheBackKey) {
    Device::current() = Device::of(Device::Profile::android);
    start();
    bool isAnswered = true;
    // The listener gets a const event, yet may set isAnswered, which is how it reports back to the
    // sender.
    bus().on([&](const BackKeyPressed& key) { key.isAnswered = isAnswered; });
    // True means that nobody prevented the key's default action, which is to leave the game.
    const auto leaves = [&] { return stage->dispatchEvent(KeyEvent(KeyEvent::keyDown, KeyEvent::back)); };
    EXPECT_FALSE(leaves());
    isAnswered = false;
    EXPECT_TRUE(leaves());
}

TEST_F(GameTest, GivesMediatorsToTheViewsInTheTree) {
    mediated.clear();
    game->context()->mediatorMap()->map<Badge, BadgeMediator>();
    const auto parent = create<Badge>("a");
    const auto child = create<Badge>("b");
    child->addChildView(create<Badge>("c"));
    parent->addChildView(child);
    parent->addChildView(create<Badge>("d"));
    // Building a tree apart from the root makes no mediators; they come when it is attached,
    // parents before children and siblings in order.
    EXPECT_EQ(mediated, "");
    root().addChildView(parent);
    EXPECT_EQ(mediated, "+a+b+c+d");

    mediated.clear();
    // Taking a view out and putting it back before the next frame keeps its mediator, because
    // removal is only settled later.
    child->removeFromParentView();
    parent->addChildView(child);
    advance(40);
    EXPECT_EQ(mediated, "");
    child->dispose();
    advance(40);
    // Badges b and c each leave two characters, "-b" and "-c". Only the length is checked, so
    // their order is left open.
    EXPECT_EQ(mediated.size(), 4) << mediated;
}

TEST_F(GameTest, GivesEachViewOneMediatorWhateverOthersDoToTheTree) {
    mediated.clear();
    game->context()->mediatorMap()->map<Badge, BadgeMediator>();
    const auto parent = create<Badge>("p");
    std::map<std::string, std::shared_ptr<Badge>> badges;
    for (const char* name : {"a", "b", "c", "d"}) {
        badges[name] = create<Badge>(name);
        parent->addChildView(badges[name]);
    }
    // Runs while the children of p are being walked. It removes the current view, puts a new one
    // in front, which shifts the positions, and removes one that is still to come. The walk must
    // neither skip b and d nor serve anyone twice, and c gets nothing since it has left the tree.
    badges["a"]->whenMediated = [&] {
        badges["a"]->removeFromParentView();
        parent->addChildView(create<Badge>("new"), 0);
        badges["c"]->removeFromParentView();
    };
    root().addChildView(parent);
    EXPECT_EQ(mediated, "+p+a+new+b+d");
}

TEST_F(GameTest, ShowsErrorsToDevelopers) {
    const auto errors = [&] { return views().errorDialogManager().numDialogs(); };
    Logger("TEST").error("first");
    EXPECT_EQ(errors(), 0);

    start({.isDevelopment = true});
    Logger("TEST").warn("quiet");
    // Compared with a former count because a development start may already have opened dialogs of
    // its own.
    const auto former = errors();
    Logger("TEST").error("first");
    Logger("TEST").error("second");
    EXPECT_EQ(errors(), former + 2);
    // The latest error lies in front, so it is the second text that is found here.
    const auto text =
        views().errorDialogManager().frontMostDialog()->element()->getChildElementByClass<ITextDisplayElement>();
    EXPECT_NE(text->text().find("second"), std::string::npos);
}
