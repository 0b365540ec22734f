/*
 * Starts the items of a set together and holds only those that began to play; the list doubles as
 * the playing state, so play() starts nothing more while it is filled, until stop() empties it.
 */
#include "sorbel/audio/AudioSetInstance.h"

#include "sorbel/audio/AudioEngine.h"

namespace sorbel {

bool AudioSetInstance::play(const AudioPlaybackData& data) {
    if (!_instances.empty())
        return true;
    for (const AudioItem& item : _description->items) {
        const auto instance =
            _engine->createAudioWithParameters(item.name, item.paramsLine, "set=" + _description->name);
        if (instance && instance->play(data))
            _instances.push_back(instance);
    }
    return !_instances.empty();
}

void AudioSetInstance::setPlaybackData(const AudioPlaybackData& data) {
    for (const auto& instance : _instances)
        instance->setPlaybackData(data);
}

void AudioSetInstance::stop() {
    // The member is emptied first, so the loop runs over a list of its own and a later play()
    // starts anew.
    for (const auto& instance : std::exchange(_instances, {}))
        instance->stop();
}

} // namespace sorbel
