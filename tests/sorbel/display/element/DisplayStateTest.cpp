/*
 * Plays display states read from layout XML on a container and checks what its children look like
 * at chosen moments. A state mixes static placements, tweens and particle emission, each with a
 * start frame, and it completes when the last of them is over. The fixture ticks both the panel
 * and GlidelPlus, and its callback counts completions. A play belongs to the node tree and not to
 * the wrapper that began it, so several tests drop the wrapper midway.
 */
#include "platform/display/Rectangle.h"
#include "platform/runtime/Loop.h"
#include "sorbel/display/GlidelPlus.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/display/element/VitrelParticleDisplayElement.h"
#include "sorbel/display/layout/Library.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;

namespace {

// At 24 frames a second, 6 frames last 250 ms. In "intro" the box therefore slides from 250 to 750
// ms, and "late" appears at 500 ms. The entries for "missing", for the unknown tween and for
// particles on a box have nothing to act on and must not disturb the rest.
constexpr const char* symbols = R"(
    <tween name='slide' fps='24'><property type='x'>
        <keyframe value='50' duration='6'/><keyframe value='100' duration='6'/></property></tween>
    <tween name='nothing'/>
    <container name='panel'><states>
        <state name='intro' fps='24'>
            <static target='box' startFrame='0' x='10' y='20' alpha='0.5'/>
            <static target='late' startFrame='12' visible='0'/>
            <static target='hidden' visible='0'/>
            <static target='missing' startFrame='0'/>
            <tween reference='slide' target='box' startFrame='6'/>
            <tween reference='slide' target='missing'/>
            <tween reference='unknown' target='late'/>
            <particle target='missing'/>
            <particle target='box'/>
            <particle target='stars' startFrame='6'/>
        </state>
        <state name='burst' fps='10'><particle target='stars' startFrame='1' duration='4'/></state>
        <state name='blink'><static target='box' visible='0'/></state>
        <state name='later' fps='10'>
            <static target='late' startFrame='8' visible='0'/><tween reference='slide' target='box'/>
        </state>
        <state name='idle'><tween reference='nothing' target='box'/></state>
    </states></container>)";

/// A panel with boxes and an emitter, whose time passes in ticks of 10 ms.
class DisplayStateTest : public testing::Test {
protected:
    DisplayStateTest() {
        GlidelPlus::initGlidel();
        // The panel was built over this sprite before the blueprint and the children were there,
        // so a state has to be looked up when it is played.
        sprite->setBlueprint(library.element("panel"));
        for (const char* name : {"box", "late", "hidden"})
            add(create<platform::Rectangle>(10, 10, 0xFF0000), name);
        ParticleDescription description;
        description.maxParticles = 100;
        description.lifespan.value = 1;
        add(stars, "stars");
        stars->setDescription(description);
    }
    ~DisplayStateTest() override {
        // Some tests reset the panel themselves. Otherwise it is disposed of first, so that the
        // disposer can then take what this left waiting.
        if (panel)
            panel->dispose();
        DisplayObjectDisposer::startDisposer();
        GlidelPlus::initGlidel();
    }

    void add(const std::shared_ptr<platform::Node>& node, const char* name) {
        node->setName(name);
        sprite->addChild(node);
    }
    platform::Node& node(const char* name) { return *sprite->childNamed(name); }
    platform::Node& box() { return node("box"); }

    void play(const char* name, int times = once, double speed = 1) {
        panel->playDisplayState(name, [this](IDisplayElementContainer&) { ++completions; }, times, speed);
    }
    void pass(int ms) {
        for (; ms > 0; ms -= 10) {
            // Asked again at each step, because a callback may reset the panel in the middle of
            // the loop.
            if (panel && panel->isTickable())
                panel->onTick(10);
            GlidelPlus::tick(10);
        }
    }

    platform::Loop loop;
    const DisplayLibraryDescription library = readLibrary(symbols);
    std::shared_ptr<platform::Sprite> sprite = create<platform::Sprite>();
    std::shared_ptr<ParticleSystem> stars = create<ParticleSystem>(
        ParticleDescription(), std::vector{create<platform::Texture>(create<platform::Bitmap>(4, 4, 0xFFFFFF))});
    std::shared_ptr<VitrelDisplayElementContainer> panel = create<VitrelDisplayElementContainer>(sprite);
    int completions = 0;
};

} // namespace

TEST_F(DisplayStateTest, PlacesMovesAndShowsWhatIsInTheContainer) {
    play("intro");
    EXPECT_EQ(box().x(), 10);
    EXPECT_EQ(box().y(), 20);
    EXPECT_EQ(box().alpha(), 0.5);
    EXPECT_FALSE(node("late").isVisible());
    EXPECT_FALSE(node("hidden").isVisible());

    // One tick before frame 6 nothing has moved yet. The static x of 10 holds until the slide
    // begins at 250 ms.
    pass(240);
    EXPECT_EQ(box().x(), 10);
    EXPECT_FALSE(stars->isEmitting());
    pass(10);
    EXPECT_TRUE(stars->isEmitting());
    pass(240);
    EXPECT_FALSE(node("late").isVisible());
    pass(10);
    EXPECT_TRUE(node("late").isVisible());
    EXPECT_DOUBLE_EQ(box().x(), 50);
    EXPECT_EQ(completions, 0);
    pass(250);
    EXPECT_EQ(box().x(), 100);
    EXPECT_EQ(completions, 1);
    EXPECT_FALSE(stars->isEmitting());
    EXPECT_GT(stars->numParticles(), 0u);
    // Emission ended with the state, but particles live for 1 s, so they outlast it and are gone
    // after 1500 ms.
    pass(1500);
    EXPECT_EQ(stars->numParticles(), 0u) << "the last ones live on";
    EXPECT_EQ(completions, 1);
}

TEST_F(DisplayStateTest, PlaysAsOftenAsAsked) {
    for (const auto& [count, expected] : {std::pair{2, 1}, {endless, 0}, {0, 1}}) {
        completions = 0;
        play("intro", count);
        pass(1000);
        // A play lasts 750 ms. At 1000 ms a repeated one is 250 ms into its second round, with the
        // box put back at 10. A count of 0 plays once and has left it at 100.
        EXPECT_EQ(box().x(), count == 0 ? 100 : 10) << count;
        pass(1000);
        EXPECT_EQ(completions, expected) << count;
    }
}

TEST_F(DisplayStateTest, ItsSpeedIsThatOfMotionAlone) {
    play("intro", once, 2);
    // Start frames keep their own time: emission still begins at 250 ms and "late" still waits for
    // 500. The slide takes 250 ms instead of 500 and so ends at 500 ms too, completing the state.
    pass(260);
    const std::size_t particles = stars->numParticles();
    EXPECT_TRUE(stars->isEmitting());
    pass(100);
    // 100 particles of 1 s each make 10 in 100 ms, or 20 at double speed. None has died yet, so
    // the difference counts just the new ones.
    EXPECT_NEAR(static_cast<double>(stars->numParticles() - particles), 20, 1);
    pass(20);
    EXPECT_GE(box().x(), 50);
    EXPECT_FALSE(node("late").isVisible());
    pass(120);
    EXPECT_TRUE(node("late").isVisible());
    EXPECT_EQ(completions, 1);
}

TEST_F(DisplayStateTest, GivesWayToTheNext) {
    play("intro");
    pass(300);
    // A new state takes the running slide to its end, 100, and stops the emission, but lets living
    // particles fade. The callback of the first state is dropped, and "late" stays hidden because
    // "blink" doesn't mention it.
    play("blink");
    EXPECT_EQ(box().x(), 100);
    EXPECT_FALSE(stars->isEmitting());
    EXPECT_GT(stars->numParticles(), 0u);
    EXPECT_FALSE(box().isVisible());
    // Shows that no leftover tween still moves the box.
    box().setX(7);
    pass(1010);
    EXPECT_EQ(stars->numParticles(), 0u);
    EXPECT_EQ(box().x(), 7);
    EXPECT_FALSE(node("late").isVisible());
    EXPECT_EQ(completions, 1) << "that of the second";

    play("intro");
    pass(760);
    EXPECT_TRUE(box().isVisible());
    EXPECT_TRUE(node("late").isVisible());
    EXPECT_EQ(box().x(), 100);
    EXPECT_EQ(completions, 2);

    panel->stopCurrentDisplayState();
    box().setX(7);
    // Stopped before its end, a state doesn't report completion, however long one waits.
    play("intro");
    panel->stopCurrentDisplayState();
    pass(1000);
    EXPECT_EQ(completions, 2);
    EXPECT_FALSE(panel->playDisplayState("unknown"));
}

TEST_F(DisplayStateTest, EndsWhenAllHasHappened) {
    play("later");
    // The slide is over after 500 ms, but "late" is due at frame 8 of 10 a second, so the state
    // lasts 800 ms.
    pass(790);
    EXPECT_EQ(completions, 0);
    pass(10);
    EXPECT_TRUE(node("late").isVisible());
    EXPECT_EQ(completions, 1);

    completions = 0;
    play("blink");
    // Even a state without duration completes on the next tick and not inside the call that plays
    // it.
    EXPECT_EQ(completions, 0);
    pass(10);
    EXPECT_EQ(completions, 1);

    play("burst");
    // Frames 1 to 5 at 10 a second: emission runs from 100 to 500 ms.
    pass(490);
    EXPECT_TRUE(stars->isEmitting());
    pass(10);
    EXPECT_EQ(completions, 2);

    // An empty tween has no length. Repeated without end, it must neither complete nor keep a tick
    // from returning.
    play("idle", endless);
    pass(100);
    EXPECT_EQ(completions, 2);
}

TEST_F(DisplayStateTest, ItsCallbackMayPlayOnOrDisposeOfTheContainer) {
    panel->playDisplayState("blink", [this](IDisplayElementContainer& container) {
        container.playDisplayState("intro", [this](IDisplayElementContainer& same) {
            // The container is disposed of and its last owner here reset while its own callback
            // runs, so the play must not need either afterwards.
            same.dispose();
            panel.reset();
            ++completions;
        });
    });
    pass(2000);
    EXPECT_EQ(completions, 1);
    EXPECT_FALSE(panel);
}

TEST_F(DisplayStateTest, PlaysOnWhenNobodyKeepsTheElement) {
    play("intro");
    // With the panel gone, pass ticks GlidelPlus alone, and that has to be enough to finish the
    // play or to repeat it.
    panel.reset();
    pass(750);
    EXPECT_EQ(completions, 1);

    panel = create<VitrelDisplayElementContainer>(sprite);
    play("intro", endless);
    panel.reset();
    box().setX(7);
    pass(1000);
    EXPECT_EQ(box().x(), 10) << "in its second play";
}

TEST_F(DisplayStateTest, HoldsNeitherItsElementNorItsNode) {
    const std::weak_ptr<VitrelDisplayElementContainer> element = panel;
    const std::weak_ptr<platform::Node> node = sprite;
    const std::weak_ptr<platform::Node> child = sprite->childNamed("box");
    play("intro", endless);
    panel.reset();
    sprite.reset();
    EXPECT_TRUE(element.expired());
    EXPECT_TRUE(node.expired());
    // A running play may still hold the child it moves. With the sprite gone no further round
    // begins, so the child is released when this one ends.
    pass(1000);
    EXPECT_TRUE(child.expired()) << "the play has ended, and no other has begun";
}
