/*
 * Builds the audio engine and its manager, shares both, then prepares the engine and asks for the
 * globalAudio group. AudioReady follows success and failure alike, so whoever waits for it goes on
 * without sound too. GameAudioLoaded is told only once the engine is prepared, and before the
 * group is asked for.
 */
#include "sorbel/game/audio/InitGameAudioCommand.h"

#include "platform/core/Log.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/audio/GameAudioManager.h"

namespace sorbel {
namespace {

void loadGlobalSounds(GameAudioManager& manager, Bus& bus) {
    const auto end = [&bus] { bus.tell(AudioReady{}); };
    const auto request = create<LoadAudioGroupRequest>("globalAudio");
    request->signalCompleted.add(end);
    request->signalFailed.add([end] {
        logWarn("Could not find globalAudio pack. Skipping.");
        end();
    });
    manager.loadGroupWithRequest(request);
}

} // namespace

void InitGameAudioCommand::execute() {
    const auto engine = create<AudioEngine>(
        _assetManager, "configAudio",
        AudioDatabase::Tables{"audio_definitions", "audio_sets", "audio_events", "audio_groups", "audio_variations"});
    const auto manager = create<GameAudioManager>(engine, *_mainSprite->rootView());
    // Mapped before the engine is prepared, so both can be injected by the time either event is
    // told.
    injector().mapValue(engine);
    injector().mapValue(manager);

    engine->prepare(bound(manager.get(), [manager = manager.get(), &bus = bus()](bool isPrepared) {
        if (isPrepared) {
            bus.tell(GameAudioLoaded{});
            loadGlobalSounds(*manager, bus);
        } else {
            logWarn("Could not prepare the Audio Engine!");
            bus.tell(AudioReady{});
        }
    }));
}

} // namespace sorbel
