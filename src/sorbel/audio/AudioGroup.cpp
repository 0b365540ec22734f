/*
 * Passes the hold's result on as a bool, emptying the stored callback before it is called.
 */
#include "sorbel/audio/AudioGroup.h"

namespace sorbel {

void AudioGroup::load(Callback<void(AudioGroup&, bool)> answer) {
    _answer = std::move(answer);
    _hold->load(bound<&AudioGroup::onPackLoaded>(this));
}

void AudioGroup::onPackLoaded(IAssetPack* pack) {
    std::exchange(_answer, {})(*this, pack != nullptr);
}

} // namespace sorbel
