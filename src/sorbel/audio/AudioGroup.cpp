#include "sorbel/audio/AudioGroup.h"

#include "sorbel/assets/SoundAsset.h"
#include "sorbel/audio/AudioFileLibrary.h"

namespace sorbel {

void AudioGroup::load(platform::Callback<void(AudioGroup&, bool)> answer) {
    _answer = std::move(answer);
    _hold->load(platform::bound<&AudioGroup::onPackLoaded>(this));
}

void AudioGroup::onPackLoaded(IAssetPack* pack) {
    if (pack)
        for (const auto& asset : pack->assets())
            if (const auto sound = std::dynamic_pointer_cast<SoundAsset>(asset)) {
                _library->add(*sound);
                _soundNames.push_back(sound->name());
            }
    std::exchange(_answer, {})(*this, pack != nullptr);
}

void AudioGroup::unload() {
    for (const std::string& name : std::exchange(_soundNames, {}))
        _library->remove(name);
    _hold->release();
}

} // namespace sorbel
