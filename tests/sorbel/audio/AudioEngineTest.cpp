/*
 * Runs an AudioEngine on packs of made-up sounds and XML tables, and checks the level that is
 * heard and the names of the sounds under way. Definitions give sounds a category and settings,
 * while sets, variations and events refer to them by name. Groups and pack holds decide which
 * sounds can be heard. Tables of the main pack are added before the engine is prepared; other
 * packs bring theirs when they are loaded.
 */
#include "platform/runtime/Random.h"
#include "sorbel/audio/AudioFixture.h"
#include "sorbel/display/GlidelPlus.h"

#include <fmt/format.h>

#include <tuple>

using namespace platform;
using namespace sorbel;

namespace {

class AudioEngineTest : public AudioFixture {
protected:
    AudioEngineTest() {
        // Each lasts 200 ms at a level of 0.1, from which the levels expected below are reckoned.
        for (const char* name : {"one", "two", "three"})
            sounds->addSound(name, 200, 0.1f);
    }

    /// Which sounds are under way, in the order of their start.
    std::string names() const {
        std::string all;
        for (const auto& instance : engine->allSounds())
            all += instance->description().name + " ";
        return all;
    }

    const std::string definitions = "<category name='sfx'><audio name='one'/><audio name='two'/></category>"
                                    "<category name='music'><audio name='three' params='loops=-1'/></category>";
};

} // namespace

TEST_F(AudioEngineTest, MixesVolumesAndMutes) {
    prepare(definitions);
    play("three", "loops=-1,volume=5");
    engine->setGlobalVolume(0.8);
    loop.advance(100);
    // The sound's 0.1 times its volume of 5 times the global 0.8. Muting sfx changes nothing, as
    // 'three' is music.
    EXPECT_FLOAT_EQ(heard(), 0.4f);
    engine->muteCategory(AudioCategory::sfx);
    loop.advance(100);
    EXPECT_FLOAT_EQ(heard(), 0.4f);
    engine->muteCategory(AudioCategory::music);
    loop.advance(100);
    EXPECT_EQ(heard(), 0);
    engine->unMuteCategory(AudioCategory::music);
    engine->muteAllSounds();
    // A volume set during the mute reads as 0 but is kept: after the unmute, 0.1 times 5 times 1.5
    // gives 0.75.
    engine->setGlobalVolume(1.5);
    EXPECT_EQ(engine->globalVolume(), 0);
    loop.advance(100);
    EXPECT_EQ(heard(), 0);
    engine->unMuteAllSounds();
    loop.advance(100);
    EXPECT_FLOAT_EQ(heard(), 0.75f);
}

TEST_F(AudioEngineTest, MusicStepsBackUnderACelebration) {
    // Two clocks have to move: GlidelPlus by ten ticks of 100 ms, and then the loop by the same
    // second.
    const auto passASecond = [this] {
        for (int tick = 0; tick < 10; ++tick)
            GlidelPlus::tick(100);
        loop.advance(1000);
    };
    GlidelPlus::initGlidel();
    sounds->addSound("fanfare", 3000, 0);
    prepare(definitions + "<category name='sting'><audio name='fanfare' params='priority=1'/></category>");
    play("three", "loops=-1");
    // At volume 0 it adds nothing to the level, which shows the music alone, down to 0.035 from
    // 0.1. The priority brings this about: 'two', played later without one, leaves the music as it
    // is.
    const auto celebration = play("one", "loops=-1,volume=0,priority=1");
    passASecond();
    EXPECT_FLOAT_EQ(heard(), 0.035f);
    celebration->stop();
    play("two", "loops=-1,volume=0");
    passASecond();
    EXPECT_FLOAT_EQ(heard(), 0.1f);

    play("fanfare");
    passASecond();
    EXPECT_FLOAT_EQ(heard(), 0.035f);
    // At the last check the loop has gone 1000 + 600 + 1000 = 2600 of the fanfare's 3000 ms. The
    // music is back by then, with 'three', 'two' and the fanfare under way.
    loop.advance(600);
    passASecond();
    EXPECT_FLOAT_EQ(heard(), 0.1f) << "The fanfare is still dying away";
    EXPECT_EQ(soundsUnderWay(), 3);
}

TEST_F(AudioEngineTest, ASetStartsItsSoundsTogetherAndOnce) {
    // The set shares its name with a sound and goes before it, and the unknown sound is left out.
    // 'two' counts as under way from the start but is silent for 500 ms: at 450 ms 'one' is over
    // and nothing is heard, at 550 ms 'two' is.
    tables->addXml("audio_sets", "<r><set name='one'><play name='one'/><play name='unknown'/>"
                                 "<play name='two' params='delay=500'/></set></r>");
    prepare(definitions);
    const auto set = play("one");
    EXPECT_EQ(names(), "one two ");
    loop.advance(450);
    EXPECT_EQ(heard(), 0);
    loop.advance(100);
    EXPECT_FLOAT_EQ(heard(), 0.1f);
    loop.advance(500);
    set->play();
    EXPECT_EQ(names(), "") << "The set plays until it is stopped";
    set->stop();
    set->play();
    EXPECT_EQ(names(), "one two ");
    set->stop();
    EXPECT_EQ(names(), "");
}

TEST_F(AudioEngineTest, VariationsTakeTurns) {
    tables->addXml("audio_variations", "<r><v name='both'><i name='one'/><i name='two'/></v><v name='empty'/>"
                                       "<v name='all'><i name='one'/><i name='two'/><i name='three'/></v></r>");
    prepare(definitions);
    std::string order;
    for (int play = 0; play < 4; ++play) {
        // A new instance each time, so the turn must be kept outside the instances.
        const auto variation = engine->createAudio("both");
        variation->play();
        order += names();
        variation->stop();
    }
    EXPECT_EQ(order, "one two one two ");

    Random::seed(1);
    // Carried over from run to run: three plays bring each of the three sounds once, and no sound
    // follows itself, not even from the end of one run to the start of the next.
    std::string last = "three ";
    for (int run = 0; run < 50; ++run) {
        std::set<std::string> heard;
        for (int play = 0; play < 3; ++play) {
            const auto variation = engine->createAudio("all");
            variation->play();
            EXPECT_NE(names(), last);
            heard.insert(last = names());
            variation->stop();
            loop.advance(50);
        }
        EXPECT_EQ(heard.size(), 3);
    }
    play("empty")->stop();
}

TEST_F(AudioEngineTest, TheClosestSoundEventAnswers) {
    tables->addXml("audio_sets", "<r><set name='both'><play name='one'/><play name='two'/></set></r>");
    tables->addXml("audio_events",
                   "<r><node classification='Button'><event name='Click'><sound name='one'/></event>"
                   "<event name='press'><sound name='both'/></event>"
                   "<node><node classification='spin'/></node>"
                   "<node classification='spin'><event name='click'><sound name='two'/></event>"
                   "<event name='press'/></node></node>"
                   "<node classification='button'><event name='over'><sound name='one'/></event></node></r>");
    prepare(definitions);
    struct Case {
        const char* path;
        const char* event;
        const char* sounds;
    };
    // The deepest node on the path that has the event answers, and parts of the path without a
    // node are passed over. An event without sounds, such as press under spin, silences the one of
    // the button. Upper case is ignored in the table and in the event, but not in the path, and
    // two spaces are not taken for one. Of the two nodes for button the first counts, so over is
    // not found.
    for (const Case& expected : std::initializer_list<Case>{{"button spin", "click", "two "},
                                                            {"button spin extra", "CLICK", "two "},
                                                            {"button max_bet", "click", "one "},
                                                            {"button  spin", "click", "one "},
                                                            {"button", "press", "one two "},
                                                            {"button spin", "press", ""},
                                                            {"button spin", "over", ""},
                                                            {"Button spin", "click", ""},
                                                            {"", "click", ""}}) {
        engine->playSoundEvent(expected.path, expected.event);
        EXPECT_EQ(names(), expected.sounds) << expected.path << ' ' << expected.event;
        // Longer than the 200 ms of a sound, so the next case starts with none under way.
        loop.advance(300);
    }
    engine->playSoundEvent("button", "press");
    // Reaches sounds that are already playing: 'one' and 'two' together give 0.2, and twice that
    // is 0.4.
    engine->setSoundEventPlaybackData("button", "press", {.volume = 2});
    loop.advance(50);
    EXPECT_FLOAT_EQ(heard(), 0.4f);
    engine->stopSoundEvent("button", "press");
    EXPECT_EQ(names(), "");
}

TEST_F(AudioEngineTest, AnswersHowItsPreparationWent) {
    const auto prepared = [&] {
        std::string answers;
        engine->prepare([&](bool isPrepared) { answers += isPrepared ? 'y' : 'n'; });
        // The answer comes before prepare() returns, and the pack with the tables is given back by
        // then, however it went. Answers are strung together, so a second one would show.
        EXPECT_EQ(tables->retainCount(), 0);
        return answers;
    };
    EXPECT_EQ(prepared(), "y") << "Tables may be missing";
    tables->addXml("audio_definitions", "<r><category name='sfx'><audio name='one'/></category></r>");
    tables->addXml("audio_sets", "<r/>");
    // One unreadable table spoils the whole: 'one' is properly defined in another, and still
    // cannot be made.
    tables->addXml("audio_events", "<r><node</r>");
    EXPECT_EQ(prepared(), "n");
    EXPECT_FALSE(engine->createAudio("one"));
    engine = create<AudioEngine>(assets, "unknown", AudioDatabase::Tables{});
    EXPECT_EQ(prepared(), "n");
}

TEST_F(AudioEngineTest, GroupsBringTheirSoundsAndTakeThemAway) {
    prepare(definitions + "<category name='vo'><audio name='voice' streaming='YES'/><audio name='late'/></category>");
    const auto voices = assets->add("voices");
    EXPECT_EQ(sounds->retainCount(), 1);
    EXPECT_FALSE(engine->createAudioGroup("unknown"));

    play("voice");
    loop.advance(50);
    EXPECT_EQ(heard(), 0);
    voices->addSound("voice", 100, 0.3f);
    play("voice");
    loop.advance(50);
    EXPECT_FLOAT_EQ(heard(), 0.3f) << "A streaming sound needs no group";

    // This was the only hold on the sounds. Playing is still allowed afterwards, but nothing is
    // heard.
    group->unload();
    EXPECT_EQ(sounds->retainCount(), 0);
    play("one");
    loop.advance(100);
    EXPECT_EQ(heard(), 0);
}

TEST_F(AudioEngineTest, APackBringsItsSoundsAndTheirTables) {
    tables->addXml("audio_events", "<r><node classification='button'><event name='click'><sound name='one'/></event>"
                                   "</node></r>");
    prepare(definitions);
    const auto gifts = assets->add("gifts");
    gifts->addXml("audio_definitions", "<r><category name='sfx'><audio name='ribbon'/></category></r>");
    gifts->addXml("audio_sets", "<r/>");
    gifts->addXml("audio_events", "<r><node classification='button'><node classification='gift'><event name='click'>"
                                  "<sound name='ribbon'/></event></node></node></r>");
    gifts->addSound("ribbon", 100, 0.3f);
    const auto heardAfterClick = [&] {
        engine->playSoundEvent("button gift", "click");
        loop.advance(50);
        const float level = heard();
        loop.advance(300);
        return level;
    };
    EXPECT_FLOAT_EQ(heardAfterClick(), 0.1f) << "Any button's";
    const auto hold = create<PackHold>(assets, "gifts");
    for (int time = 0; time < 2; ++time) {
        hold->load([](IAssetPack*) {});
        EXPECT_FLOAT_EQ(heardAfterClick(), 0.3f);
        EXPECT_TRUE(engine->createAudio("two")) << "Sounds of the same category stay";
        hold->release();
    }
    // Silence, and not the 0.1 from before the pack came: its closer event still answers instead
    // of the button's, but the sound is gone.
    EXPECT_EQ(heardAfterClick(), 0);
}

TEST_F(AudioEngineTest, TheSettingsOfACategoryHoldForEveryPackUnlessItHasItsOwn) {
    prepare("<category name='music' params='volume=0.5,loops=-1'><audio name='one'/></category>");
    // A song of 100 ms is still heard after 500 ms, so loops=-1 holds for the packs too, even for
    // quiet, which sets only its volume. That stars follows quiet shows that 0.2 stays with its
    // own pack.
    for (const auto& [pack, settings, level] :
         {std::tuple{"gifts", "", 0.5f}, {"quiet", "params='volume=0.2'", 0.2f}, {"stars", "", 0.5f}}) {
        const auto own = assets->add(pack);
        own->addXml("audio_definitions",
                    fmt::format("<r><category name='music' {}><audio name='{}Song'/></category></r>", settings, pack));
        own->addXml("audio_sets", "<r/>");
        own->addSound(std::string(pack) + "Song", 100, 1);
        own->loadPackage();
        PackHold hold(assets, pack);
        hold.load([](IAssetPack*) {});
        const auto song = play(std::string(pack) + "Song");
        loop.advance(500);
        EXPECT_FLOAT_EQ(heard(), level) << pack;
        song->stop();
        loop.advance(50);
    }
}

TEST_F(AudioEngineTest, HasTheSoundsOfPacksThatWereThereBefore) {
    const auto early = assets->add("loading");
    // Has the name of a sound in the fixture, but a level of 0.2 instead of 0.1, which tells the
    // two apart.
    early->addSound("one", 200, 0.2f);
    const auto hold = create<PackHold>(assets, "loading");
    hold->load([](IAssetPack*) {});
    tables->addXml("audio_definitions", "<r>" + definitions + "</r>");
    tables->addXml("audio_sets", "<r/>");
    engine->prepare([](bool) {});
    play("one");
    loop.advance(50);
    EXPECT_FLOAT_EQ(heard(), 0.2f);
}

TEST_F(AudioEngineTest, AGroupUnloadedDuringItsLoadGivesItsPackBack) {
    prepare(definitions);
    group->unload();
    // Loading now waits for finishLoading(), so unload() falls in the middle of it, once for a
    // load that succeeds and once for one that fails.
    assets->isSlow = true;
    for (const bool isLoaded : {true, false}) {
        bool isAnswered = false;
        group->load([&](AudioGroup&, bool) { isAnswered = true; });
        // Of the same name, but with a hold of its own, which must outlast the unloading of the
        // first group.
        const auto other = engine->createAudioGroup("globalAudio");
        other->load([](AudioGroup&, bool) {});
        group->unload();
        assets->finishLoading(isLoaded);
        EXPECT_FALSE(isAnswered);
        EXPECT_EQ(sounds->retainCount(), isLoaded ? 1 : 0) << "The other group's hold";
        other->unload();
        EXPECT_EQ(sounds->retainCount(), 0);
    }
    play("one");
    loop.advance(50);
    EXPECT_EQ(heard(), 0);
}

TEST_F(AudioEngineTest, UnloadsABundleAfterPlay) {
    prepare("<category name='sfx'><audio name='one' vesk='b' unloadAfterPlay='on'/><audio name='two' vesk='b'/>"
            "<audio name='three'/></category>");
    // Even when stopped at once it counts as played, and vesk b is unloaded. 'two' goes with it,
    // though it has no unloadAfterPlay itself; 'three' names no vesk and is still heard.
    play("one")->stop();
    for (const auto& [name, level] :
         std::vector<std::pair<const char*, float>>{{"one", 0}, {"two", 0}, {"three", 0.1f}}) {
        const auto instance = play(name);
        loop.advance(50);
        EXPECT_EQ(heard(), level) << name;
        instance->stop();
        loop.advance(50);
    }
}
