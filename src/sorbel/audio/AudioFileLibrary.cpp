/*
 * Keeps sounds under their names for the instances that play them. add() and remove() fill and
 * empty the map, and sound() reads it; a streaming sound that isn't there is fetched from the
 * asset manager and cached through the same add(). The map shares its sounds, so a removed one
 * lives on for whoever still holds it.
 */
#include "sorbel/audio/AudioFileLibrary.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "sorbel/assets/IAssetManager.h"
#include "sorbel/assets/SoundAsset.h"
#include "sorbel/audio/AudioDatabase.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace sorbel {

AudioFileLibrary::AudioFileLibrary(const AudioDatabase& database, std::shared_ptr<IAssetManager> assetManager)
    : _database(database), _assetManager(std::move(assetManager)) {}

std::shared_ptr<const Sound> AudioFileLibrary::sound(const AudioDescription& description) {
    if (const auto* cached = findIn(_sounds, description.name))
        return *cached;
    if (!description.isStreaming)
        return nullptr;
    // An exception ends as a warning and a null result, so callers have one kind of failure to
    // handle.
    try {
        const auto asset = std::dynamic_pointer_cast<SoundAsset>(_assetManager->asset(description.name));
        if (!asset) {
            logError("Streaming asset must be sound.");
            return nullptr;
        }
        // add() may decline to cache the sound; it is returned all the same and looked up again
        // next time.
        add(*asset);
        return asset->sound();
    } catch (const std::exception& error) {
        logWarn("{}", error.what());
        return nullptr;
    }
}

void AudioFileLibrary::add(const SoundAsset& asset) {
    if (!_database.sound(asset.name())) {
        logError("Missing audio description for {}", asset.name());
        return;
    }
    // The pack of a streaming sound may not have loaded yet; the sound is asked for again at its next play.
    const auto sound = asset.sound();
    if (!sound)
        return;
    _sounds[asset.name()] = sound;
    logCache("+__ Cache increased:  <added", asset.name(), *sound);
}

void AudioFileLibrary::remove(std::string_view name) {
    const auto cached = _sounds.find(name);
    if (cached == _sounds.end())
        return;
    // Logged while the entry still exists, so count and total include the sound that goes.
    logCache("+__ Cache decreased:  <removed", name, *cached->second);
    _sounds.erase(cached);
}

void AudioFileLibrary::remove(const SoundAsset& asset) {
    const auto* cached = findIn(_sounds, asset.name());
    // When two packs bring the same name, the later add() replaces the entry. The pointers then
    // differ, and removing the earlier pack's asset leaves it alone.
    if (cached && *cached == asset.sound())
        remove(asset.name());
}

void AudioFileLibrary::logCache(std::string_view change, std::string_view name, const Sound& sound) const {
    if (!BuildGlobalProperties::isDebug())
        return;
    std::size_t total = 0;
    for (const auto& [cachedName, cached] : _sounds)
        total += cached->fileSize();
    logDebug("{}: {}> <bytes: {}> <count: {}> <total: {}>", change, name, sound.fileSize(), _sounds.size(), total);
}

} // namespace sorbel
