#pragma once

#include "sorbel/audio/AudioInstance.h"

#include <vector>

namespace sorbel {

struct AudioSetDescription;

/// Sounds that start together. The set plays until it is stopped, also when all its sounds have ended.
class AudioSetInstance : public Described<AudioSetInstance, Object, IAudioInstance> {
public:
    AudioSetInstance(AudioEngine& engine, const AudioSetDescription& description)
        : _engine(&engine), _description(&description) {}

    bool play(const AudioPlaybackData& data = {}) override;
    void setPlaybackData(const AudioPlaybackData& data) override;
    void stop() override;

private:
    AudioEngine* _engine;
    const AudioSetDescription* _description;
    std::vector<std::shared_ptr<AudioInstance>> _instances;
};

} // namespace sorbel
