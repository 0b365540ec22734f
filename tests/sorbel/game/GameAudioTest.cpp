/*
 * Drives the game's audio from request to running sound against a fake asset manager, with no real
 * files. The fixture fills two packs, one with the XML tables and one with the sounds, and maps
 * the manager into the injector; a test then calls startAudio before it asks for any sound.
 * Results are read in two ways: names() lists the running instances of the engine, while the
 * shared string heard collects start events and the answers to group requests in the order they
 * arrive.
 */
#include "platform/sound/Mixer.h"
#include "sorbel/GameFixture.h"
#include "sorbel/assets/FakeAssets.h"
#include "sorbel/display/view/ContainerView.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/audio/GameAudioManager.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

using namespace platform;
using namespace sorbel;

namespace {

class GameAudioTest : public GameFixture {
protected:
    GameAudioTest() {
        const auto tables = assets->add("configAudio");
        // The tables and the sounds have to agree by name: a set plays sounds that a category
        // lists, and each of those has a sound of the same name in the globalAudio pack. The music
        // category alone is given loops and maxInstances, both as -1.
        tables->addXml("audio_definitions",
                       "<r><category name='music' params='loops=-1,maxInstances=-1'><audio name='lobby'/><audio "
                       "name='slot'/></category>"
                       "<category name='ui'><audio name='click'/></category>"
                       "<category name='sfx'><audio name='Small_Win'/><audio name='Big_Win'/></category></r>");
        tables->addXml("audio_sets", "<r><set name='wins'><play name='Small_Win'/><play name='Big_Win'/></set></r>");
        tables->addXml("audio_events",
                       "<r><node classification='button'><event name='click'><sound name='click'/></event></node></r>");
        tables->addXml("audio_groups", "<r><group name='globalAudio'/><group name='slotAudio'/></r>");
        for (const char* name : {"lobby", "slot", "click", "Small_Win", "Big_Win"})
            sounds->addSound(name, 1000, 0.1f);
        // Has to happen before startAudio, since the tests expect the start to work with the packs
        // of this manager.
        injector().mapValue<IAssetManager>(assets);
        // Both types go into one string, so a test checks the order of the two events along with
        // their arrival.
        for (const char* type : {GameAudioLoaded::TYPE, AudioReady::TYPE})
            bus().addEventListener(type, [this](Event& event) { heard += event.type().text() + ' '; });
    }

    void startAudio() { bus().tell(InitGameAudio{}); }
    GameAudioManager& audio() { return *injector().get<GameAudioManager>(); }

    /// Which sounds are under way, in the order of their start.
    std::string names() {
        std::string all;
        for (const auto& instance : injector().get<AudioEngine>()->allSounds())
            all += instance->description().name + ' ';
        return all;
    }

    // Success adds "yes " and failure adds the reason with a space, so two requests that fail
    // leave the reason twice. The listeners are added before the request is handed over, because a
    // group that is already there is answered within the call.
    std::shared_ptr<LoadAudioGroupRequest> load(const std::string& group) {
        const auto request = create<LoadAudioGroupRequest>(group);
        request->signalCompleted.add([this] { heard += "yes "; });
        request->signalFailed.add([this](DataRequest&, const std::string& reason) { heard += reason + ' '; });
        audio().loadGroupWithRequest(request);
        return request;
    }

    Mixer mixer{Mixer::Output::clock};
    std::shared_ptr<fake::AssetManager> assets = std::make_shared<fake::AssetManager>();
    // Declared after assets because it is made from it; members are initialised in the order of
    // their declaration.
    std::shared_ptr<fake::AssetPack> sounds = assets->add("globalAudio");
    std::string heard;
};

} // namespace

TEST_F(GameAudioTest, ViewsAreHeard) {
    startAudio();
    EXPECT_EQ(heard, "InitGameAudioCommand_GameAudioLoaded GameInitEvents_Audio ");
    const auto view = create<ContainerView>();
    root().addChildView(view);
    view->triggerNodeEvent("click", "button");
    GameAudioViewEvents::triggerPlayMusic(*view, "lobby");
    GameAudioViewEvents::triggerPlaySet(*view, "wins");
    EXPECT_EQ(names(), "click lobby Small_Win Big_Win ");
    // A part of the name is enough: "all_Win" is found in Small_Win but not in Big_Win, so one
    // sound of the set goes on.
    GameAudioViewEvents::triggerStopByName(*view, "all_Win");
    EXPECT_EQ(names(), "click lobby Big_Win ");
    GameAudioViewEvents::triggerStopAllSets(*view);
    EXPECT_EQ(names(), "click lobby ");
    // Music is exempt from this call and needs its own stop, which follows.
    GameAudioViewEvents::triggerStopAllAudio(*view);
    EXPECT_EQ(names(), "lobby ");
    GameAudioViewEvents::triggerStopMusic(*view);
    EXPECT_EQ(names(), "");
}

TEST_F(GameAudioTest, OneMusicPlaysAtATime) {
    startAudio();
    audio().playMusic("lobby");
    advance(500);
    // Asking for the music that is already playing must not start a second instance, so the list
    // still holds one lobby.
    audio().playMusic("lobby");
    EXPECT_EQ(names(), "lobby ");
    audio().stopMusic("slot");
    audio().playMusic("unknown");
    EXPECT_EQ(names(), "");
    audio().playMusic("slot", "volume=0.5");
    EXPECT_EQ(names(), "slot ");

    // Music that is stopped during a pause must not come back when the game resumes.
    root().triggerEvent(GamePaused::TYPE);
    audio().stopMusic();
    root().triggerEvent(GameResumed::TYPE);
    EXPECT_EQ(names(), "");
}

TEST_F(GameAudioTest, WhatIsPlayedTooEarlyPlaysWhenItIsAskedForAgain) {
    startAudio();
    audio().unloadGroup("globalAudio");
    const auto playAll = [&] {
        audio().playMusic("lobby");
        audio().playSet("wins");
        return names();
    };
    // With the group unloaded the calls are dropped and not queued. Had they been kept, the list
    // after loading could hold the sounds twice.
    EXPECT_EQ(playAll(), "");
    load("globalAudio");
    EXPECT_EQ(playAll(), "lobby Small_Win Big_Win ");
}

TEST_F(GameAudioTest, MutesTheMusicOrAllElse) {
    startAudio();
    const auto& engine = *injector().get<AudioEngine>();
    const auto audible = [&] {
        std::string all;
        // The cast relies on audioCategoryNames having the same order as the values of
        // AudioCategory.
        for (std::size_t index = 0; index < audioCategoryNames.size(); ++index)
            if (engine.categoryVolume(static_cast<AudioCategory>(index)) > 0)
                (all += audioCategoryNames[index]) += ' ';
        return all;
    };
    // Sfx here means everything but music, so the ui, vo, sting and ambience categories fall
    // silent as well.
    audio().setSfxMuted(true);
    EXPECT_EQ(audible(), "music ");
    audio().setMusicMuted(true);
    audio().setSfxMuted(false);
    EXPECT_EQ(audible(), "sfx ambience sting ui vo ");
}

TEST_F(GameAudioTest, EveryRequestForAGroupGetsTheRealOutcome) {
    startAudio();
    const auto slot = assets->add("slotAudio");
    // From here on a load stays open until finishLoading, which lets several requests wait for the
    // same pack.
    assets->isSlow = true;
    // Ends in a space because load() adds one after each reason; two waiting requests thus give
    // failure + failure.
    const std::string failure = "Unable to load Audio Group:slotAudio ";
    const auto outcomes = [&](auto step) {
        heard.clear();
        step();
        return heard;
    };
    // A group without a pack is refused at once, even while loading is slow.
    EXPECT_EQ(outcomes([&] { load("unknown"); }), "Unable to load Audio Group:unknown ");
    EXPECT_EQ(outcomes([&] { load("slotAudio"), load("slotAudio"); }), "");
    EXPECT_EQ(outcomes([&] { assets->finishLoading(false); }), failure + failure);
    // A failed load may not leave the pack retained, and the group must be open to a new attempt,
    // which the next step makes.
    EXPECT_EQ(slot->retainCount(), 0);
    EXPECT_EQ(outcomes([&] { load("slotAudio"), load("slotAudio"); }), "");
    EXPECT_EQ(outcomes([&] { assets->finishLoading(); }), "yes yes ");
    EXPECT_EQ(outcomes([&] { load("slotAudio"); }), "yes ");
    // Three requests have succeeded by now, yet the pack is retained once per group and not once
    // per request. A single unloadGroup therefore brings the count back to 0.
    EXPECT_EQ(slot->retainCount(), 1);
    audio().unloadGroup("slotAudio");
    EXPECT_EQ(slot->retainCount(), 0);
    // Unloading while the load is open cancels it: the request hears neither success nor failure,
    // and the pack that arrives late is not kept.
    EXPECT_EQ(outcomes([&] { load("slotAudio"), audio().unloadGroup("slotAudio"), assets->finishLoading(); }), "");
    EXPECT_EQ(slot->retainCount(), 0);
}

TEST_F(GameAudioTest, TheGameStartsWithoutSound) {
    // A manager without any pack replaces the one from the constructor, so neither tables nor
    // sounds can be found.
    assets = std::make_shared<fake::AssetManager>();
    injector().mapValue<IAssetManager>(assets);
    startAudio();
    // The event for loaded audio is absent, but the one that the start of the game waits for still
    // comes, and playing music afterwards does nothing.
    EXPECT_EQ(heard, "GameInitEvents_Audio ");
    audio().playMusic("lobby");
    EXPECT_EQ(names(), "");
}
