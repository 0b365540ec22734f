/*
 * Runs an audio engine over in-memory packs under a stepped clock, and keeps the frames that the
 * mixer reports through onPlayed. A test adds its sounds, calls prepare() with its definitions,
 * plays by name, advances the loop and then reads levels back with heard(). Members are destroyed
 * in reverse order, so the fixture lets go of its group and engine before the mixer, the loop and
 * the clock they are declared after.
 */
#pragma once

#include "platform/runtime/Loop.h"
#include "platform/sound/Mixer.h"
#include "sorbel/assets/FakeAssets.h"
#include "sorbel/audio/AudioEngine.h"

#include <gtest/gtest.h>

namespace sorbel {

/// An engine over tables and sounds that a test writes, and ears for what it plays.
class AudioFixture : public testing::Test {
protected:
    AudioFixture() {
        mixer.onPlayed = [this](std::span<const platform::SoundFrame> frames) {
            played.insert(played.end(), frames.begin(), frames.end());
        };
    }

    /// Prepares an engine with these definitions, and with the sounds of the pack "globalAudio".
    void prepare(const std::string& definitions) {
        tables->addXml("audio_definitions", "<r>" + definitions + "</r>");
        // A test that needs sets of its own adds this table before it calls prepare(), and it is
        // then left as it is.
        if (!tables->asset("audio_sets"))
            tables->addXml("audio_sets", "<r/>");
        tables->addXml("audio_groups", "<r><group name='globalAudio'/><group name='missing'/></r>");
        engine->prepare([this](bool isPrepared) { ASSERT_TRUE(isPrepared); });
        group = engine->createAudioGroup("globalAudio");
        group->load([](AudioGroup&, bool isLoaded) { ASSERT_TRUE(isLoaded); });
    }

    std::shared_ptr<IAudioInstance> play(std::string_view name, std::string_view paramsLine = {}) {
        const std::shared_ptr<IAudioInstance> instance =
            paramsLine.empty() ? engine->createAudio(name) : engine->createAudioWithParameters(name, paramsLine);
        instance->play();
        return instance;
    }

    /// What the left ear heard that long ago.
    float heard(double msAgo = 1) {
        mixer.catchUp();
        // Counts back from the newest frame, so the default reads the frame 1 ms before the end.
        // Zero would point just past the last frame, and at() throws for that as it does for a
        // time before the first frame.
        return played.at(played.size() - static_cast<std::size_t>(msAgo * platform::Sound::framesPerMs)).left;
    }

    std::size_t soundsUnderWay() const { return engine->allSounds().size(); }

    platform::SteppedClock clock;
    platform::Clock::Replacement replacement{clock};
    platform::Loop loop{&clock};
    platform::Mixer mixer{platform::Mixer::Output::clock};
    std::vector<platform::SoundFrame> played;

    std::shared_ptr<fake::AssetManager> assets = std::make_shared<fake::AssetManager>();
    std::shared_ptr<fake::AssetPack> tables = assets->add("configAudio");
    std::shared_ptr<fake::AssetPack> sounds = assets->add("globalAudio");
    std::shared_ptr<AudioEngine> engine = platform::create<AudioEngine>(
        assets, "configAudio",
        AudioDatabase::Tables{"audio_definitions", "audio_sets", "audio_events", "audio_groups", "audio_variations"});
    std::shared_ptr<AudioGroup> group;
};

} // namespace sorbel
