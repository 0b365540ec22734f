/*
 * Checks how loud sounds are, how long they last and how many are under way as the clock is
 * stepped through delays, fades, pauses and limits. Tests that use the engine prepare their own
 * definitions, while the one for AudioPitchShifter drives it directly. The heard() here hides the
 * fixture's and doubles it, so the 0.5 tone reads as 1 at full volume. Where one test runs several
 * parameter lines, it prepares only once, and each line has to leave no sound behind for the next.
 */
#include "platform/runtime/Random.h"
#include "sorbel/audio/AudioFixture.h"

using namespace platform;
using namespace sorbel;

namespace {

class AudioInstanceTest : public AudioFixture {
protected:
    AudioInstanceTest() { sounds->addSound("tone", 1000, 0.5f); }

    /// The sounds leave room below what the output takes.
    float heard(double msAgo = 1) { return 2 * AudioFixture::heard(msAgo); }
};

} // namespace

TEST_F(AudioInstanceTest, TheCallsVolumeReplacesTheSoundsAndMultipliesWithTheLevelsAbove) {
    // The levels multiply: 0.8 of the global, 0.5 of the category and 0.5 of the sound make 0.2.
    // The second call puts 0.25 in place of the sound's 0.5 and so adds 0.8 * 0.5 * 0.25 = 0.1,
    // which makes 0.3 while both play. The nine places let the two overlap.
    prepare(
        "<global params='volume=0.8'/>"
        "<category name='sfx' params='volume=0.5'><audio name='tone' params='volume=0.5,maxInstances=9'/></category>");
    play("tone");
    loop.advance(100);
    EXPECT_FLOAT_EQ(heard(), 0.2f);
    play("tone", "volume=0.25");
    loop.advance(100);
    EXPECT_FLOAT_EQ(heard(), 0.3f);
}

TEST_F(AudioInstanceTest, LoopsWaitsAndRepeats) {
    prepare("<category name='sfx'>"
            "<audio name='tone' params='delay=200,loops=2,every=500'/></category>");
    const auto instance = play("tone");
    // Waits 200, plays 2000, waits 500 + 200, plays 1000, and so on.
    for (const auto& [until, level] : std::vector<std::pair<double, float>>{{150, 0},
                                                                            {250, 1},
                                                                            {1210, 1},
                                                                            {2150, 1},
                                                                            {2300, 0},
                                                                            {2750, 0},
                                                                            {3000, 1},
                                                                            {3800, 1},
                                                                            {4000, 0},
                                                                            {4700, 1}}) {
        // Brings the clock to 1 ms after the wanted time, because heard() looks 1 ms back. For 150
        // the clock stops at 151. The entry at 1210 lies just behind the seam between the two
        // loops, at 200 + 1000.
        loop.advance(until - (clock.sinceStart() - 1));
        EXPECT_EQ(heard(), level) << "at " << until;
    }
    instance->stop();
    // Long enough to catch a repeat that outlived the stop: the round that began at 4600 would be
    // followed by one at 4600 + 1000 + 700 = 6300, and the clock now stands at 6701.
    loop.advance(2000);
    EXPECT_EQ(heard(), 0);
    EXPECT_EQ(soundsUnderWay(), 0);
}

TEST_F(AudioInstanceTest, FadesInStepsAndEndsWithItsFadeOut) {
    sounds->addSound("long", 3000, 0.5f);
    prepare("<category name='music'><audio name='long' params='fadeIn=400,fadeOut=500'/></category>");
    const auto instance = play("long");
    loop.advance(50);
    // A level holds for 100 ms and then jumps, so 400 ms make four steps of 0.25. Reading near the
    // middle of a step, at 49, 149 and so on, keeps clear of the jumps.
    for (const double level : {0.0, 0.25, 0.5, 0.75, 1.0, 1.0}) {
        EXPECT_FLOAT_EQ(heard(), static_cast<float>(level));
        loop.advance(100);
    }
    instance->stop();
    loop.advance(50);
    // The sound still counts as under way while it fades, in five steps of 0.2. It ends by the
    // fade and not by its length, since only about 1200 of its 3000 ms have passed by then.
    for (const double level : {1.0, 0.8, 0.6, 0.4, 0.2}) {
        EXPECT_NEAR(heard(), level, 1e-6);
        EXPECT_EQ(soundsUnderWay(), 1);
        loop.advance(100);
    }
    EXPECT_EQ(soundsUnderWay(), 0);
}

TEST_F(AudioInstanceTest, GoesOnWhereItWasPaused) {
    std::vector<SoundFrame> rising(2 * Sound::rate);
    for (std::size_t index = 0; index < rising.size(); ++index)
        rising[index].left = 0.5f * static_cast<float>(index) / static_cast<float>(rising.size());
    sounds->addSound("rising", rising);
    prepare("<category name='music'><audio name='rising'/></category>");
    play("rising");
    loop.advance(1200);
    engine->pauseAllSounds();
    loop.advance(1000);
    EXPECT_EQ(heard(), 0);
    engine->resumeAllSounds();
    loop.advance(100);
    // The level tells the position: 1200 ms before the pause and 100 after it are 1300 of 2000, so
    // 0.5 * 0.65, doubled to 0.65. Looking back only 0.1 ms keeps the error within the tolerance.
    EXPECT_NEAR(heard(0.1), 0.65, 0.001);
    EXPECT_EQ(soundsUnderWay(), 1);
    // Only 700 ms were left, so the sound is over. Had it started again from the beginning at the
    // resume, it would be at 1100 of 2000 and still under way.
    loop.advance(1000);
    EXPECT_EQ(soundsUnderWay(), 0);
}

TEST_F(AudioInstanceTest, NothingIsHeardUntilEachPauseIsOver) {
    prepare("<category name='music' params='maxInstances=-1'><audio name='tone'/></category>");
    play("tone", "delay=100");
    // Pauses are counted: the single resume below leaves the engine paused, and it takes the
    // second one to let anything be heard.
    engine->pauseAllSounds();
    engine->pauseAllSounds();
    EXPECT_TRUE(engine->createAudioWithParameters("tone", "loops=-1,volume=0.5")->play()) << "Music begins later";
    EXPECT_FALSE(engine->createAudio("tone")->play()) << "An effect would come too late";
    loop.advance(500);
    engine->resumeAllSounds();
    loop.advance(500);
    EXPECT_TRUE(std::ranges::all_of(played, [](SoundFrame frame) { return frame == SoundFrame{}; }));
    engine->resumeAllSounds();
    loop.advance(50);
    // Only the endless sound is heard yet, at its volume of 0.5. The first was paused before any
    // of its 100 ms of delay had passed, so it still waits, but it counts as under way.
    EXPECT_EQ(heard(), 0.5f);
    EXPECT_EQ(soundsUnderWay(), 2);
}

TEST_F(AudioInstanceTest, StoppedDuringAPauseStaysSilent) {
    for (const char* params : {"loops=-1", "loops=-1,fadeOut=300"}) {
        SCOPED_TRACE(params);
        if (!group)
            prepare("<category name='music'><audio name='tone'/></category>");
        const auto stoppedBefore = play("tone", params);
        loop.advance(200);
        stoppedBefore->stop();
        loop.advance(50);
        // With fadeOut=300 the sound is only 50 ms into its fade here. The pause has to end it for
        // good, or the resume would bring back a sound that was already stopped.
        engine->pauseAllSounds();
        engine->resumeAllSounds();
        EXPECT_EQ(soundsUnderWay(), 0);

        const auto instance = play("tone", params);
        loop.advance(200);
        engine->pauseAllSounds();
        instance->stop();
        engine->resumeAllSounds();
        loop.advance(200);
        EXPECT_EQ(heard(), 0);
        EXPECT_EQ(soundsUnderWay(), 0);
    }
}

TEST_F(AudioInstanceTest, APauseFreesThePlaceOfALimitedSound) {
    prepare("<category name='sfx'><audio name='tone' params='maxInstances=2'/></category>");
    play("tone");
    play("tone");
    play("tone");
    EXPECT_EQ(soundsUnderWay(), 2);
    engine->pauseAllSounds();
    play("tone", "loops=-1");
    engine->resumeAllSounds();
    // Three sounds now claim two places. The two that keep them add up to 1, which the output
    // holds at 0.89, or 1.78 when doubled.
    loop.advance(100);
    EXPECT_EQ(heard(), 1.78f) << "As loud as the output goes";
    EXPECT_EQ(soundsUnderWay(), 2) << "One resume was refused, and ended its sound";
    play("tone", "maxInstances=-1");
    play("tone", "maxInstances=-1");
    EXPECT_EQ(soundsUnderWay(), 4);
    // Nothing is left after one length of the tone, so the endless sound must have been the one
    // whose resume was refused.
    loop.advance(1100);
    EXPECT_EQ(soundsUnderWay(), 0);
}

TEST_F(AudioInstanceTest, PlaybackDataChangesWhatPlays) {
    prepare("<category name='sfx'><audio name='tone'/></category>");
    const auto instance = engine->createAudio("tone");
    // The delta is added to the pan: 1 - 1.5 = -0.5. That leaves the left side whole and halves
    // the right, so 0.5 and 0.25 are heard.
    instance->play({.pan = 1, .volume = 0.5, .deltaPan = -1.5});
    loop.advance(50);
    EXPECT_FLOAT_EQ(heard(), 0.5f);
    EXPECT_FLOAT_EQ(2 * played.back().right, 0.25f);
    // A sum below zero is silence. The next call gives no delta and is heard at 0.75, so an
    // earlier delta does not linger.
    instance->setPlaybackData({.deltaVolume = -2});
    loop.advance(50);
    EXPECT_EQ(heard(), 0);
    instance->setPlaybackData({.pan = 0, .volume = 0.75});
    loop.advance(50);
    EXPECT_EQ(heard(), 0.75f);
}

TEST_F(AudioInstanceTest, APitchedSoundEndsAndPlaysAgain) {
    for (const auto& [params, ms] : std::vector<std::pair<const char*, double>>{
             {"pitch=1", 1000}, {"pitch=2", 500}, {"pitch=0.5", 2000}, {"pitch=1e9", 65}, {"pitch=-1", 1000}}) {
        SCOPED_TRACE(params);
        if (!group)
            prepare("<category name='sfx'><audio name='tone'/></category>");
        play("tone", params);
        // The end may come from 65 ms before the expected length to 135 ms after it. For pitch=1e9
        // this step is zero, so the sound only has to start and be gone 200 ms later. A pitch of
        // -1 lasts as long as 1.
        loop.advance(ms - 65);
        EXPECT_EQ(soundsUnderWay(), 1);
        loop.advance(200);
        EXPECT_EQ(soundsUnderWay(), 0);
    }
}

TEST_F(AudioInstanceTest, PitchShiftsTheSoundItself) {
    std::vector<SoundFrame> rising(10000);
    for (std::size_t index = 0; index < rising.size(); ++index)
        rising[index].left = static_cast<float>(index);
    const auto sound = std::make_shared<Sound>(rising);
    for (const double pitch : {1.0, 2.0, 0.5, 1.25}) {
        SCOPED_TRACE(pitch);
        AudioPitchShifter shifter(sound, pitch);
        std::vector<SoundFrame> all;
        std::array<SoundFrame, 3072> block;
        // The sound spans several blocks, so the shifter has to carry its position from one to the
        // next. It returns zero at the end.
        while (const std::size_t count = shifter.fill(block))
            all.insert(all.end(), block.begin(), block.begin() + count);
        EXPECT_EQ(all.size(), 10000 / pitch);
        // Each frame holds its own index, so the output shows where it was read from: at pitch
        // 1.25 frame 3 is 3.75, between two source frames. At 0.5 the last would be 9999.5 and is
        // held at 9999.
        for (std::size_t index = 0; index < all.size(); ++index)
            ASSERT_EQ(all[index].left, std::min(index * pitch, 9999.0)) << index;
    }
}

TEST_F(AudioInstanceTest, ASoundThatIsNotLoadedEndsAtOnce) {
    sounds->addSound("late", 1000, 0.5f);
    prepare("<category name='sfx'><audio name='late'/></category>");
    group->unload();
    // This instance stays alive to the end of the test, so that a place it wrongly kept would make
    // the later play() fail.
    const auto early = engine->createAudio("late");
    EXPECT_FALSE(early->play());
    EXPECT_EQ(soundsUnderWay(), 0);

    group->load([](AudioGroup&, bool) {});
    EXPECT_TRUE(engine->createAudio("late")->play()) << "The first would have taken its only place";
    loop.advance(100);
    EXPECT_EQ(heard(), 1);
}
