#pragma once

#include "platform/sound/Sound.h"

#include <map>
#include <string>

namespace sorbel {

class AudioDatabase;
class IAssetManager;
class SoundAsset;
struct AudioDescription;

/// The sounds that can play now, by the names of their files. Groups bring them and take them away.
class AudioFileLibrary {
public:
    AudioFileLibrary(const AudioDatabase& database, std::shared_ptr<IAssetManager> assetManager);

    /// None when no group brought the sound. One that streams is then taken from whichever pack has it.
    std::shared_ptr<const Sound> sound(const AudioDescription& description);

    void add(const SoundAsset& asset);
    /// What plays already plays on.
    void remove(std::string_view name);
    /// Unless another pack has brought a sound of that name since.
    void remove(const SoundAsset& asset);

private:
    void logCache(std::string_view change, std::string_view name, const Sound& sound) const;

    const AudioDatabase& _database;
    std::shared_ptr<IAssetManager> _assetManager;
    std::map<std::string, std::shared_ptr<const Sound>, std::less<>> _sounds;
};

} // namespace sorbel
