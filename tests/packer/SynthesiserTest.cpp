/*
 * Plays short scores and judges the sound by numbers: its length, swings, peaks and loudness. The
 * fixture writes a text as tune.synth and synthesises it, so another source that it names has to
 * be written before. The times in the checks follow from the tempo, with one step a second where a
 * score sets none. The last test makes no sound but reads the notes in the shared sources of the
 * game.
 */
#include "packer/Synthesiser.h"

#include "packer/Loudness.h"
#include "packer/Orchestra.h"
#include "packer/SourceFolder.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <regex>

using namespace packer;
using platform::Sound;
using platform::SoundFrame;

namespace {

class SynthesiserTest : public SourceFolder {
protected:
    std::vector<SoundFrame> play(const std::string& text) { return synthesise(write("tune.synth", text)); }
};

/// How often the left side swings in that part of the sound.
int swings(const std::vector<SoundFrame>& sound, double from, double to) {
    int count = 0;
    // Counts rises through zero, one for each wave of a sine, so 440 Hz gives 440 in a second. The
    // + 1 makes sure that there is a frame before the first one compared.
    for (auto index = static_cast<size_t>(from * Sound::rate) + 1; index < to * Sound::rate; ++index)
        count += sound[index - 1].left < 0 && sound[index].left >= 0;
    return count;
}

const std::string sine = "instrument sine  release=0.01\n"
                         "    wave 1\n";

} // namespace

TEST_F(SynthesiserTest, PlaysNotesInTimeAndAtTheWantedLevel) {
    // A step of 2 beats at tempo 120 is 1 second: A4 is held until 2, the rest lasts until 3 and
    // A5 until 4, where the repeat starts. 0.8 seconds of 880 Hz are 704 swings. With pan=0.5 the
    // left peak is half of the right one.
    const auto sound = play("tempo 120\npeak 0.5\n" + sine + "sine step=2 pan=0.5 repeat=2  A4 . - A5\n");
    EXPECT_NEAR(sound.size(), 8 * Sound::rate, 0.02 * Sound::rate);
    EXPECT_NEAR(swings(sound, 0.5, 1.5), 440, 1);
    EXPECT_EQ(swings(sound, 2.1, 2.9), 0);
    EXPECT_NEAR(swings(sound, 3.1, 3.9), 704, 1);
    EXPECT_NEAR(swings(sound, 4.1, 4.9), 352, 1);
    const auto louder = [](SoundFrame a, SoundFrame b) { return std::abs(a.right) < std::abs(b.right); };
    const SoundFrame loudest = *std::max_element(sound.begin(), sound.end(), louder);
    EXPECT_NEAR(std::abs(loudest.right), 0.5, 0.001);
    EXPECT_NEAR(std::abs(loudest.left), 0.25, 0.001);

    const auto parts = play(sine + "sine at=0,3 repeat=2  A4\n");
    EXPECT_NEAR(parts.size(), 5 * Sound::rate, 0.02 * Sound::rate);
    EXPECT_NEAR(swings(parts, 0, 2), 880, 2);
    EXPECT_EQ(swings(parts, 2.1, 2.9), 0);
    EXPECT_NEAR(swings(parts, 3, 5), 880, 2);
}

TEST_F(SynthesiserTest, SoundsAreAsLoudAsTheEarHearsThem) {
    // Half the power of the loudest frame is the mean power of a sine, given in decibels.
    const auto powerOf = [&](const std::string& notes) {
        double power = 0;
        const auto sound = play("loudness -20\n" + sine + notes);
        for (const SoundFrame frame : sound)
            power = std::max(power, double(frame.left) * frame.left + double(frame.right) * frame.right);
        return 10 * std::log10(power / 2);
    };
    const double middle = powerOf("sine  A5 . . .\n");
    EXPECT_NEAR(middle, -20, 1);
    // Rests behind a note mustn't change its level, so the loudness can't be an average over the
    // whole length.
    EXPECT_NEAR(powerOf("sine  A5 . . . - - - -\n"), middle, 0.3);
    // At the same power A8 counts as louder than A5, and A0 as quieter, so equal loudness takes
    // less power for the first and more for the second.
    EXPECT_NEAR(powerOf("sine  A8 . . .\n"), middle - 3.5, 0.7);
    EXPECT_GT(powerOf("sine  A0 . . .\n"), middle + 2);
}

TEST_F(SynthesiserTest, ALoopMeetsItsStart) {
    // A release of 3 seconds rings on beyond a loop of 2, so what is left at the end has to go on
    // at the start.
    const auto sound = play("loop 2\nreverb 0.3\n"
                            "instrument bell  release=3\n"
                            "    wave 1  decay=3\n"
                            "bell  A3 D4\n");
    ASSERT_EQ(sound.size(), 2 * Sound::rate);
    // How far a frame is off the line through its neighbours, where the last frame comes before
    // the first. A jump at the seam would give a large value. Adding the size keeps the unsigned
    // index from going below 0.
    const auto bendAt = [&](size_t index) {
        const auto frame = [&](size_t other) { return sound[other % sound.size()].left; };
        return std::abs(frame(index + sound.size() - 1) - 2 * frame(index) + frame(index + 1));
    };
    EXPECT_LT(bendAt(0), 0.002);
    EXPECT_LT(bendAt(sound.size() - 1), 0.002);
}

TEST_F(SynthesiserTest, BeginsLikeAnotherSourceWithoutItsNotes) {
    write("model.synth", "tempo 120\n" + sine + "sine  A4 A4 A4 A4\n");
    const auto variation = play("like model\nsine step=2  A5\n");
    // One step of 2 beats at the tempo of the model is 1 second. With the four notes of the model
    // it would be 2.
    EXPECT_NEAR(variation.size(), Sound::rate, 0.02 * Sound::rate);
    EXPECT_NEAR(swings(variation, 0.1, 0.9), 704, 1);
    EXPECT_NE(synthesiserText(folder / "tune.synth").find(sine), std::string::npos) << "Made anew with its model";
    EXPECT_EQ(complaintOf(folder, [&] { play("like nobody\n"); }),
              "tune.synth:1: error: there is no other source nobody.synth");
}

TEST_F(SynthesiserTest, RecordedInstrumentsPlayTheScoreInTuneAndInTime) {
    // The hands begin at beat 4, which is at 2 seconds. Swing 0.6 puts the second half of the beat
    // at 4.6 instead of 4.5, so the stick comes at 2.3 seconds and not at 2.25.
    const auto sound =
        play("tempo 120\nswing 0.6\ninstrument whistle  plays=\"Whistle\"\ninstrument hands  plays=\"Standard\"\n"
             "whistle step=2  A4 . - ~A5\nhands step=0.5 at=4  - stick\n");
    EXPECT_NEAR(swings(sound, 0.5, 1.5), 440, 4);
    EXPECT_NEAR(swings(sound, 3.3, 3.9), 528, 4);
    const auto stick = std::find_if(sound.begin() + int(2.2 * Sound::rate), sound.end(),
                                    [](SoundFrame frame) { return std::abs(frame.left) > 0.05; });
    EXPECT_NEAR(double(stick - sound.begin()) / Sound::rate, 2.3, 0.01) << "Off the beat";
}

TEST_F(SynthesiserTest, TheLevelIsLoudnessWhoeverPlaysWhichNote) {
    Orchestra orchestra({"tune.synth"});
    for (const char* name : {"Flute", "Vibraphone", "Harp", "Picked Bass", "Violins Slow"}) {
        const auto instrument = orchestra.instrument(name, {"tune.synth"});
        for (const double key : {48, 60, 78, 79})
            EXPECT_NEAR(loudestMomentOf(instrument->play({key, usualStrength, 1, 1, {}})), 0, 0.5) << name << key;
        EXPECT_LT(loudestMomentOf(instrument->play({60, 70, 1, 1, {}})), -2) << name;
    }
}

TEST_F(SynthesiserTest, TunesAreTheSameWheneverAndWithWhateverTheyAreMade) {
    const auto file =
        write("tune.synth", "instrument ukulele  plays=\"Ukulele\" strum=0.01\ninstrument choir  plays=\"Choir Aahs\"\n"
                            "ukulele step=0.2  C4+E4+G4! D4+G4? - ~C5\nchoir step=3  C4+E4 D4\n");
    std::vector<std::future<std::vector<SoundFrame>>> tunes;
    // The threads use file by reference. It outlives them, since the futures are destroyed before
    // it and wait for their threads.
    for (int index = 0; index < 12; ++index)
        tunes.push_back(std::async(std::launch::async, [&] { return synthesise(file); }));
    const auto first = tunes[0].get();
    const auto isSame = [](SoundFrame a, SoundFrame b) { return a.left == b.left && a.right == b.right; };
    for (size_t index = 1; index < tunes.size(); ++index)
        EXPECT_TRUE(std::ranges::equal(tunes[index].get(), first, isSame));
    EXPECT_TRUE(std::ranges::equal(synthesise(file), first, isSame)) << "After other tunes";
}

TEST_F(SynthesiserTest, PlaysAnotherSourceHigherWithItsOwnInstruments) {
    write("wins/fanfare.synth", "peak 0.5\ninstrument brass  plays=\"Trumpet\"\nbrass  A4\n");
    // The brass defined here replaces the trumpet of the fanfare. A4 is 440 Hz, 12 semitones up
    // make it 880 and wave 2 makes it 1760, so 0.8 seconds have 1408 swings.
    const auto sound = play("transpose 12\ninstrument brass  release=0.01\n    wave 2\nplay wins/fanfare\n");
    EXPECT_NEAR(swings(sound, 0.1, 0.9), 2 * 704, 2);
    EXPECT_NE(synthesiserText(folder / "tune.synth").find("Trumpet"), std::string::npos) << "Made anew with it";
}

TEST_F(SynthesiserTest, StrokesDontHoldDownTheRest) {
    const auto sound = play("loudness -10\n" + sine + "sine step=0.1 level=6  A5\nsine step=3  A5\n");
    const auto louder = [](SoundFrame a, SoundFrame b) { return std::abs(a.left) < std::abs(b.left); };
    // The first part is a stroke of 0.1 seconds, whose peak is bounded. The long note, looked at
    // from 1 second on, has to keep its level all the same.
    EXPECT_LT(std::abs(std::max_element(sound.begin(), sound.end(), louder)->left), 0.85);
    EXPECT_GT(std::abs(std::max_element(sound.begin() + Sound::rate, sound.end(), louder)->left), 0.16);
}

TEST_F(SynthesiserTest, SaysWhatToMend) {
    for (const auto& [text, complaint] : std::vector<std::pair<std::string, std::string>>{
             {"flute  A4\n", "tune.synth:1: error: there is no instrument \"flute\""},
             {sine + "sine  A4 H4\n", "tune.synth:3: error: \"H4\" is no note such as C4 or F#5"},
             {"instrument harp  plays=\"Harp\"\nharp  A4 A9\n", "tune.synth:2: error: \"harp\" can't play A9"},
             {"", "tune.synth:1: error: nothing of this sound is heard"},
             {sine + "sine  A4 speed=2\n", "tune.synth:3: error: unknown setting \"speed\""},
             {"tempo 90 bpm\n", "tune.synth:1: error: unexpected \"bpm\""},
             {"tempo 0\n" + sine + "sine  A4\n", "tune.synth:1: error: \"0\" should be above 0"},
             {sine + "sine at=-1  A4\n", "tune.synth:3: error: nothing plays before the start"}})
        EXPECT_EQ(complaintOf(folder, [&, &source = text] { play(source); }), complaint);

    // Whoever misses a name gets those that there are.
    const std::string noDrum =
        complaintOf(folder, [&] { play("instrument hands  plays=\"Room\"\nhands  conga bonga\n"); });
    EXPECT_TRUE(noDrum.starts_with("tune.synth:2: error: there is no drum \"bonga\", but ")) << noDrum;
    const std::string noInstrument = complaintOf(folder, [&] { play("instrument lute  plays=\"Lute\"\n"); });
    EXPECT_TRUE(noInstrument.starts_with("tune.synth:1: error: there is no recorded instrument \"Lute\", but \""))
        << noInstrument;
    EXPECT_EQ(complaintOf(folder, [&] { Orchestra({folder / "tune.synth", 3}, "/nowhere.sf3"); }),
              "tune.synth:3: error: there are no recorded instruments in /nowhere.sf3");
}

/// The seven machines have keys of their own, and these four notes are in all of them.
TEST(SharedSoundsTest, WhatAllMachinesShareIsInEachKey) {
    // Captures the letter together with its sharp or flat, so G# isn't found in DEGA, though G is.
    const std::regex note("[~+ ]([A-G][#b]?)[0-9]");
    for (const char* pack : {"machine", "globalAudio", "timedBonus", "collectibles", "popupsLevelUp",
                             "popupsTournaments", "freeSpinsDice"})
        for (const auto& entry : std::filesystem::directory_iterator(
                 std::filesystem::path(CONTENT_FOLDER "/application/assets") / (std::string(pack) + ".pak"))) {
            const std::filesystem::path& file = entry.path();
            if (file.extension() != ".synth" || file.stem().string().starts_with("Music"))
                continue;
            for (const Line& line : readLines(file))
                for (std::sregex_iterator found(line.text.begin(), line.text.end(), note), end; found != end; ++found)
                    EXPECT_NE(std::string("DEGA").find((*found)[1]), std::string::npos) << file << ": " << line.text;
        }
}
