/*
 * Plays generated sounds through the mixer and looks at the frames that come out. With
 * Output::clock a stepped clock decides how much is played, and the fixture collects it, so a test
 * can ask for the frame at a given millisecond. Tests without the fixture use SDL's dummy device
 * in real time to cover opening, losing and resting the loudspeaker. Those on Sound check which
 * files are decoded and which are refused.
 */
#include "platform/sound/Mixer.h"

#include "Refusals.h"
#include "platform/runtime/Error.h"
#include "platform/runtime/Loop.h"
#include "platform/sound/SoundWriter.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <numbers>
#include <sstream>

using namespace platform;

namespace {

// Fills only the left side; the right keeps its default value.
std::vector<SoundFrame> sine(int frequency, double seconds) {
    std::vector<SoundFrame> wave(static_cast<std::size_t>(seconds * Sound::rate));
    for (std::size_t index = 0; index < wave.size(); ++index)
        wave[index].left = static_cast<float>(0.8 * std::sin(2 * std::numbers::pi * frequency * index / Sound::rate));
    return wave;
}

std::string encode(const std::vector<SoundFrame>& frames, SoundFormat format) {
    std::ostringstream file;
    // The writer is a temporary that is destroyed at the end of this statement, before the bytes
    // are taken from the stream.
    SoundWriter(file, format).write(frames);
    return std::move(file).str();
}

/// A sound whose frames all hold the same value.
std::shared_ptr<const Sound> level(double ms, float value = 0.5) {
    const auto count = static_cast<std::size_t>(ms * Sound::framesPerMs);
    return std::make_shared<Sound>(std::vector<SoundFrame>(count, {value, value}));
}

class MixerTest : public testing::Test {
protected:
    MixerTest() {
        mixer.onPlayed = [this](std::span<const SoundFrame> frames) {
            played.insert(played.end(), frames.begin(), frames.end());
        };
    }

    // Counts from the first frame that was ever played, not from the start of a sound. It throws
    // when that moment has not been played yet.
    SoundFrame at(double ms) {
        mixer.catchUp();
        return played.at(static_cast<std::size_t>(ms * Sound::framesPerMs));
    }

    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    Mixer mixer{Mixer::Output::clock};
    std::vector<SoundFrame> played;
};

} // namespace

TEST_F(MixerTest, PlaysFromAPositionWithVolumeAndPan) {
    const auto channel = mixer.play(level(500), 200, {.volume = 0.5, .pan = -0.5});
    loop.advance(100);
    // Half the volume makes 0.25 of 0.5, and a pan of -0.5 halves the right side once more, to
    // 0.125.
    EXPECT_EQ(at(50), (SoundFrame{0.25, 0.125}));
    EXPECT_NEAR(channel->position(), 300, 0.1);

    // A volume above one is allowed, and 0.5 becomes 0.75. The pan is held at its limit, so the
    // left side falls silent.
    channel->setTransform({.volume = 1.5, .pan = 7});
    loop.advance(400);
    EXPECT_EQ(at(120), (SoundFrame{0, 0.75}));
    // The sound began at 200 of its 500 ms, so it is over after 300. An ended channel gives its
    // position as 0.
    EXPECT_EQ(at(310), SoundFrame{});
    EXPECT_EQ(channel->position(), 0);
}

TEST_F(MixerTest, ChangesOfVolumeMakeNoClick) {
    const auto channel = mixer.play(level(500));
    loop.advance(100);
    channel->setTransform({.volume = 0});
    loop.advance(100);
    channel->setTransform({.volume = 1});
    loop.advance(100);
    channel->stop();
    loop.advance(100);
    mixer.catchUp();
    // A sudden step would be 0.5 between two frames. The limit of 0.01 spreads it over at least 50
    // frames, for a stop as well as for a change of volume. The checks below show that the glide
    // is over soon: 10 ms after the stop there is silence.
    for (std::size_t index = 1; index < played.size(); ++index)
        ASSERT_LT(std::abs(played[index].left - played[index - 1].left), 0.01) << "at frame " << index;
    EXPECT_EQ(at(150), SoundFrame{});
    EXPECT_EQ(at(250), (SoundFrame{0.5, 0.5}));
    EXPECT_EQ(at(310), SoundFrame{});
}

TEST_F(MixerTest, CompletesOnceAndNeverAfterAStop) {
    int completed = 0;
    const auto channel = mixer.play(level(200));
    channel->completed.add([&] { ++completed; });
    const auto stopped = mixer.play(level(200));
    // Adds 10, so that a wrong completion could not be taken for the right one.
    stopped->completed.add([&] { completed += 10; });
    loop.advance(100);
    EXPECT_EQ(completed, 0);
    stopped->stop();
    loop.advance(500);
    EXPECT_EQ(completed, 1);
}

TEST_F(MixerTest, ASoundPlayedOnCompletionFollowsWithoutAGap) {
    const std::vector<SoundFrame> wave = sine(441, 0.1);
    const auto sound = std::make_shared<Sound>(wave);

    std::shared_ptr<SoundChannel> channel;
    int plays = 0;
    std::function<void()> again = [&] {
        // The function is called four times but plays three times; the fourth call only ends the
        // chain.
        if (++plays > 3)
            return;
        channel = mixer.play(sound);
        channel->completed.add([&] { again(); });
    };
    again();
    loop.advance(500);
    EXPECT_EQ(plays, 4);
    // The three rounds must join to the very frame, so a single silent or repeated frame between
    // them would fail here.
    for (std::size_t index = 0; index < 3 * wave.size(); ++index)
        ASSERT_EQ(played[index].left, wave[index % wave.size()].left) << "at frame " << index;
    EXPECT_EQ(at(301), SoundFrame{});
}

TEST_F(MixerTest, MusicIsDecodedWhileItPlaysFromAnyPositionAndRepeatsWithoutAGap) {
    const std::vector<SoundFrame> wave = sine(441, 11);
    const std::string file = encode(wave, SoundFormat::ogg);
    const auto music = Sound::decode(std::as_bytes(std::span(file)));
    EXPECT_FALSE(music->isDecoded());
    constexpr double start = 2345.5;
    const auto first = mixer.play(music, start);
    std::shared_ptr<SoundChannel> second;
    first->completed.add([&] { second = mixer.play(music); });
    loop.advance(8000);
    EXPECT_NEAR(first->position(), start + 8000, 0.1);
    loop.advance(500);
    // The game stands still while the first round ends.
    clock.advance(300);
    loop.advance(200);
    // The second round is placed as if it had started on time: 2345.5 and 9000 less the length of
    // 11000 make 345.5 ms.
    EXPECT_NEAR(second->position(), start + 9000 - 11'000, 0.1);
    const auto offset = static_cast<std::size_t>(start * Sound::framesPerMs);
    for (std::size_t index = 0; index < played.size(); ++index)
        ASSERT_NEAR(played[index].left, wave[(offset + index) % wave.size()].left, 0.05) << "at frame " << index;
}

TEST_F(MixerTest, GeneratedSoundEndsAfterItsLastFrame) {
    int blocks = 0;
    bool isCompleted = false;
    const auto channel = mixer.play([&](std::span<SoundFrame> block) {
        std::fill(block.begin(), block.end(), SoundFrame{0.05f * static_cast<float>(blocks + 1), 0});
        // Eight blocks are filled and the ninth only by half. Returning fewer frames than were
        // asked for ends the sound.
        return ++blocks <= 8 ? block.size() : block.size() / 2;
    });
    channel->completed.add([&] { isCompleted = true; });
    constexpr double blockMs = Voice::blockSize / Sound::framesPerMs;
    loop.advance(7 * blockMs);
    EXPECT_FALSE(isCompleted);
    loop.advance(3 * blockMs);
    EXPECT_TRUE(isCompleted);
    for (int block = 0; block <= 8; ++block)
        EXPECT_FLOAT_EQ(at((block + 0.45) * blockMs).left, 0.05f * static_cast<float>(block + 1));
    EXPECT_EQ(at(8.51 * blockMs), SoundFrame{});
}

TEST_F(MixerTest, GivesNoChannelWhenAllAreTaken) {
    std::vector<std::shared_ptr<SoundChannel>> channels;
    while (auto channel = mixer.play(level(100)))
        channels.push_back(channel);
    EXPECT_EQ(channels.size(), Mixer::mostChannels);
    // The sounds last 100 ms and only 50 pass, so the channels become free by being let go and not
    // by reaching their end.
    channels.clear();
    loop.advance(50);
    EXPECT_TRUE(mixer.play(level(100)));
}

/// The sound thread at work, on SDL's device that only keeps the time.
TEST(Mixer, PlaysOnTheDeviceWhileTheGameGoesOn) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Loop loop;
    Mixer mixer;
    int completed = 0;
    int blocks = 0;
    std::vector<std::shared_ptr<SoundChannel>> channels;
    const auto timer = create<Timer>(1);
    timer->fired.add([&] {
        // Takes turns between a finished sound and one that is generated, which fills two blocks
        // and then returns zero.
        auto channel = blocks % 2
                           ? mixer.play(level(30))
                           : mixer.play([left = 3](auto block) mutable { return --left > 0 ? block.size() : 0; });
        ++blocks;
        // New sounds come each millisecond and last about 30, so the channels may run out. Then
        // nothing is returned, and this round is left out.
        if (!channel)
            return;
        channel->completed.add([&] { ++completed; });
        channel->setTransform({.volume = 0.5});
        channels.push_back(channel);
        // Lets the oldest channel go, perhaps while the device still plays it.
        if (channels.size() > 20)
            channels.erase(channels.begin());
    });
    timer->start();
    EXPECT_TRUE(loop.runUntil([&] { return completed > 20; }, 20000));

    // It rests when nothing plays, and is there again for the next sound.
    timer->stop();
    channels.clear();
    constexpr double untilAtRestMs = 10'500;
    loop.advance(untilAtRestMs);
    // The loudspeaker is given back after about ten seconds of silence, in real time here. The
    // next sound has to open it again.
    EXPECT_EQ(SDL_WasInit(SDL_INIT_AUDIO), 0u);
    completed = 0;
    const auto next = mixer.play(level(30));
    next->completed.add([&] { ++completed; });
    EXPECT_TRUE(loop.runUntil([&] { return completed > 0; }, 1000));
}

/// A call still has it, or a headset is pulled.
TEST(Mixer, GetsTheLoudspeakerInTheMiddleOfItsMusic) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    Loop loop;
    Mixer mixer;
    std::shared_ptr<SoundChannel> music;
    for (const bool isPulled : {false, true}) {
        // Both refusals stand before the music starts, so the first two attempts to open the
        // loudspeaker fail. They are set up anew in the second round, where the same music is
        // still playing.
        const Refusals busy(Refusals::Call::openLoudspeaker, 2);
        // The flag serves as a count: none in the first round, one in the second.
        const Refusals pulled(Refusals::Call::keepLoudspeaker, isPulled);
        const auto isHeard = [&] { return busy.count() == 2 && SDL_WasInit(SDL_INIT_AUDIO) != 0; };
        if (!music)
            music = mixer.play([](auto block) { return block.size(); });
        EXPECT_TRUE(loop.runUntil(isHeard, 2000));
        const double position = music->position();
        loop.advance(200);
        // The position must move on at about the pace of real time: by more than 100 within 200
        // ms.
        EXPECT_GT(music->position(), position + 100);
    }
}

/// As after a call, during which the game had none.
TEST(Mixer, TakesTheLoudspeakerWhenItIsThere) {
    Loop loop;
    Mixer mixer;
    // No such driver as the first exists, so the sound runs to its end without a device. The next
    // sound tries again and finds one, with the same mixer.
    for (const char* const driver : {"missing", "dummy"}) {
        setenv("SDL_AUDIODRIVER", driver, 1);
        bool isCompleted = false;
        const auto channel = mixer.play(level(100));
        channel->completed.add([&] { isCompleted = true; });
        EXPECT_TRUE(loop.runUntil([&] { return isCompleted; }, 2000)) << driver;
        EXPECT_EQ(SDL_WasInit(SDL_INIT_AUDIO) != 0, driver == std::string_view("dummy"));
        loop.advance(100);
    }
}

TEST(Sound, DecodesWhatIsWrittenAndConvertsIt) {
    const std::vector<SoundFrame> frames(Sound::rate, {0.25f, -0.5f});
    for (const SoundFormat format : {SoundFormat::wav, SoundFormat::ogg}) {
        SCOPED_TRACE(static_cast<int>(format));
        std::string bytes = encode(frames, format);
        const auto sound = Sound::decode(std::as_bytes(std::span(bytes)));
        ASSERT_EQ(sound->frames().size(), frames.size());
        EXPECT_NEAR(sound->frames()[20000].left, 0.25, 0.02);
        EXPECT_NEAR(sound->frames()[20000].right, -0.5, 0.02);
        EXPECT_EQ(sound->fileSize(), bytes.size());

        if (format == SoundFormat::wav) {
            const std::uint32_t halfRate = Sound::rate / 2;
            // Bytes 24 to 27 of a WAV file hold its sample rate. Halving it makes the same frames
            // last twice as long, so conversion to the mixer's rate must give about twice as many.
            bytes.replace(24, 4, reinterpret_cast<const char*>(&halfRate), 4);
            EXPECT_NEAR(Sound::decode(std::as_bytes(std::span(bytes)))->frames().size(), 2 * frames.size(), 2);
        }
        // An empty file, and one cut off inside its header.
        for (const std::size_t length : {0, 30})
            EXPECT_THROW(Sound::decode(std::as_bytes(std::span(bytes)).first(length)), Error) << length;
    }
}

TEST(Sound, RefusesADamagedFile) {
    const std::string file = encode(sine(441, 11), SoundFormat::ogg);
    std::string spoiled = file;
    // One flipped bit in the middle is enough. At 11 seconds the music is of the kind decoded only
    // while it plays, yet the damage must be found here, before it is played.
    spoiled[file.size() / 2] ^= 1;
    for (const std::string& damaged : {spoiled, file.substr(0, file.size() / 2), file.substr(0, file.size() - 1)})
        EXPECT_THROW(Sound::decode(std::as_bytes(std::span(damaged))), Error) << damaged.size();
}

TEST(Sound, RefusesHoursInASmallFile) {
    // A minute more than is let pass, at the lowest rate, with a byte a frame.
    constexpr std::uint32_t rate = 4000;
    constexpr std::uint32_t length = 11 * 60 * rate;
    const auto number = [](std::uint32_t value, int size = 4) {
        return std::string(reinterpret_cast<const char*>(&value), size);
    };
    // An uncompressed mono file of 8 bits a sample, so the bytes per second equal the rate. The
    // first size counts what follows it: 36 bytes of header and the data.
    const std::string file = "RIFF" + number(36 + length) + "WAVEfmt " + number(16) + number(1, 2) + number(1, 2) +
                             number(rate) + number(rate) + number(1, 2) + number(8, 2) + "data" + number(length) +
                             std::string(length, '\x80');
    EXPECT_THROW(Sound::decode(std::as_bytes(std::span(file))), Error);
}

/// As with a headset that is off: then the clock tells how far a sound is.
TEST_F(MixerTest, GoesOnAfterASleepThatNobodyHeard) {
    constexpr double hourMs = 3'600'000;
    mixer.onPlayed = nullptr;
    bool isCompleted = false;
    const auto channel = mixer.play(level(5000));
    channel->completed.add([&] { isCompleted = true; });
    loop.advance(500);
    // The clock jumps an hour that the loop did not live through. It must not count: after the two
    // halves of a second the sound of 5000 ms still plays, and it ends only when 4500 more have
    // passed.
    clock.advance(hourMs);
    loop.advance(500);
    EXPECT_FALSE(isCompleted);
    loop.advance(4500);
    EXPECT_TRUE(isCompleted);
}

TEST_F(MixerTest, TurnsDownWhatIsTooLoudTogether) {
    const auto loud = mixer.play(level(100, 0.75), 0, {.pan = -0.5}),
               louder = mixer.play(level(100, 0.75), 0, {.pan = -0.5});
    loop.advance(400);
    const auto quiet = mixer.play(level(100));
    loop.advance(100);
    // Together the left sides make 1.5 and the right ones 0.75. Both are multiplied by 0.89 / 1.5,
    // which leaves 0.89 and 0.445 and keeps the direction.
    EXPECT_FLOAT_EQ(at(50).left, 0.89f);
    EXPECT_FLOAT_EQ(at(50).right, 0.445f) << "Both sides alike";
    // This is 50 ms into the quiet sound. The turning down has ended by then, so it plays at its
    // own level.
    EXPECT_EQ(at(450), (SoundFrame{0.5, 0.5}));
}
