#pragma once

#include "sorbel/assets/PackHold.h"

namespace sorbel {

class AudioFileLibrary;

/// Sounds that are loaded and unloaded together: those of the asset pack that has the group's name.
class AudioGroup : public platform::Described<AudioGroup, platform::Object> {
public:
    AudioGroup(const std::shared_ptr<IAssetManager>& assetManager, AudioFileLibrary& library, const std::string& name)
        : _library(&library), _name(name), _hold(platform::create<PackHold>(assetManager, name)) {}

    const std::string& name() const { return _name; }

    /// Answers once whether the sounds can play now, possibly before it returns.
    void load(platform::Callback<void(AudioGroup&, bool)> answer);
    /// In the middle of a load nothing is answered any more.
    void unload();

private:
    void onPackLoaded(IAssetPack* pack);

    AudioFileLibrary* _library;
    std::string _name;
    std::shared_ptr<PackHold> _hold;
    std::vector<std::string> _soundNames;
    platform::Callback<void(AudioGroup&, bool)> _answer;
};

} // namespace sorbel
