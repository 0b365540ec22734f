/*
 * Plays one item per call, chosen by the tracker in the description, and keeps only the newest
 * instance for later changes and for stopping.
 */
#include "sorbel/audio/AudioVariation.h"

#include "sorbel/audio/AudioEngine.h"

namespace sorbel {

bool AudioVariation::play(const AudioPlaybackData& data) {
    // The tracker has no index to give when there are no items.
    if (_description->items.empty())
        return false;
    const AudioItem& item = _description->items[_description->tracker.nextIndex()];
    _newest = _engine->createAudioWithParameters(item.name, item.paramsLine);
    return _newest && _newest->play(data);
}

void AudioVariation::setPlaybackData(const AudioPlaybackData& data) {
    if (_newest)
        _newest->setPlaybackData(data);
}

void AudioVariation::stop() {
    if (_newest)
        std::exchange(_newest, nullptr)->stop();
}

} // namespace sorbel
