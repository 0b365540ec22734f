/*
 * Plays a machine with the mixer's output recorded, and judges from the samples what a player
 * would hear. A callback mixes each frame down to one channel and appends it, so the length of the
 * recording is also the clock: now(), begin() and rise() speak in seconds of it. The tests choose
 * the stops of a spin, wait for sounds by the start of their names, and compare the loudness of
 * two stretches that have already been played.
 */
#include "brisnel/slots/MachineFixture.h"
#include "packer/Loudness.h"
#include "platform/sound/Mixer.h"
#include "sorbel/audio/AudioEngine.h"

namespace brisnel {
namespace {

/// Some spins, as a phone plays them: by one speaker, and without what is low.
class PlayedSoundTest : public MachineFixture {
protected:
    PlayedSoundTest() {
        // Writes to _samples, which is destroyed before the base fixture is, so the destructor
        // must take the callback off first.
        platform::Mixer::current().onPlayed = [this](std::span<const platform::SoundFrame> frames) {
            for (const platform::SoundFrame frame : frames)
                _samples.push_back((frame.left + frame.right) / 2);
        };
        enter("s1g1m1");
        advance(3000);
    }

    /// The game still plays while it ends.
    ~PlayedSoundTest() override { platform::Mixer::current().onPlayed = nullptr; }

    void spin(const std::string& stops) {
        play("next " + stops);
        play("tap btn_spin");
    }
    bool sounds(const std::string& name) const {
        return std::ranges::any_of(_engine->allSounds(),
                                   [&](const auto& sound) { return sound->description().name.starts_with(name); });
    }
    /// Plays on until a sound begins, and tells when that is, in seconds.
    double begin(const std::string& name) {
        // A sound of that name which still plays has to end first. Otherwise a second call would
        // find the same sound and not the next one.
        wait([&] { return !sounds(name); });
        wait([&] { return sounds(name); });
        return now();
    }
    double now() {
        platform::Mixer::current().catchUp();
        return double(_samples.size()) / packer::sampleRate;
    }
    /// How much louder a time is than another of the same length.
    double rise(double former, double later, double seconds) const {
        return loudness(later, seconds) - loudness(former, seconds);
    }

private:
    double loudness(double start, double seconds) const {
        // The stretch must lie within the recording, so callers play on until its end before they
        // measure.
        const auto first = _samples.begin() + ptrdiff_t(start * packer::sampleRate);
        const packer::Samples part(first, first + ptrdiff_t(seconds * packer::sampleRate));
        const packer::Impression heard = packer::impressionOf({part, part});
        return heard.loudness + heard.onPhone;
    }

    const platform::Shared<sorbel::AudioEngine> _engine;
    packer::Samples _samples;
};

} // namespace

TEST_F(PlayedSoundTest, ReelsAreHeardToStop) {
    const std::string whereMusicIsInTheWayMost = "s2g2m1";
    enter(whereMusicIsInTheWayMost);
    std::vector<double> rises;
    // All over the two minutes of its music.
    for (int spins = 0; spins < 12; ++spins) {
        spin("1 2 3 4 5");
        std::vector<double> times;
        for (int reel = 0; reel < 5; ++reel)
            times.push_back(begin("reel_stop"));
        // The stretch after the last stop has to be recorded before it is measured.
        advance(8000);
        for (const double time : times)
            rises.push_back(rise(time - 0.12, time - 0.01, 0.1));
    }
    std::ranges::sort(rises);
    // 12 spins of 5 reels give 60 values. Six lie below index 6, so at least 54 must exceed 4.
    EXPECT_GT(rises[rises.size() / 10], 4) << "Nine of ten stand out from the music";
}

TEST_F(PlayedSoundTest, AnticipationGrowsUntilTheLastReelOrThePlayerStops) {
    const std::string twoBonusSymbols = "19 0 13 0 0";
    spin(twoBonusSymbols);
    const double start = begin("anticipation"), musicStepsBack = 0.5;
    begin("reel_stop");
    const double lastStop = begin("reel_stop");
    // The later stretch runs from 0.51 s to 0.01 s before the last stop, so the sound of the stop
    // isn't in it.
    EXPECT_GT(rise(start + musicStepsBack, lastStop - 0.51, 0.5), 6);
    wait([&] { return !sounds("anticipation"); });
    EXPECT_LT(now() - lastStop, 0.5) << "It lets go there";

    advance(4000);
    spin(twoBonusSymbols);
    begin("anticipation");
    play("tap btn_stop");
    advance(400);
    EXPECT_FALSE(sounds("anticipation")) << "The reels stand";
}

TEST_F(PlayedSoundTest, AWinIsLoudestWhenItsSumStandsAndFadesUnderTheNextSpin) {
    spin("12 26 10 11 16");
    const double start = begin("Medium_Win");
    // The later stretch ends 3 s after the start, so 3.2 s are enough to have it recorded.
    advance(3200);
    EXPECT_GT(rise(start + 1, start + 2, 1), 0.5);

    spin("1 25 1 15 27");
    begin("Small_Win");
    play("tap btn_spin");
    EXPECT_TRUE(sounds("Small_Win")) << "It isn't cut off";
    advance(400);
    EXPECT_FALSE(sounds("Small_Win"));
}

TEST_F(PlayedSoundTest, MusicIsBackWhenTheDiceLieAndMoreFreeSpinsAreAnswered) {
    enter("s2g1m1");
    spin("free_spins");
    play("expect btn_shoot");
    advance(900);
    play("tap btn_shoot");
    play("expect btn_go");
    advance(1000);
    EXPECT_TRUE(sounds("Music_freespins_loop"));

    play("tap btn_go");
    play("expect labelFreespinsLeftAmt");
    play("next free_spins");
    begin("bonus_won");
    advance(1000);
    EXPECT_TRUE(sounds("Free_Spins"));
}

} // namespace brisnel
