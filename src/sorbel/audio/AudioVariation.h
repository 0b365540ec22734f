#pragma once

#include "sorbel/audio/AudioInstance.h"

namespace sorbel {

struct AudioVariationDescription;

/// Alternative sounds, of which each play takes the next. All objects of one variation share the order.
class AudioVariation : public Described<AudioVariation, Object, IAudioInstance> {
public:
    AudioVariation(AudioEngine& engine, AudioVariationDescription& description)
        : _engine(&engine), _description(&description) {}

    bool play(const AudioPlaybackData& data = {}) override;
    /// This and stop() reach the newest play only.
    void setPlaybackData(const AudioPlaybackData& data) override;
    void stop() override;

private:
    AudioEngine* _engine;
    AudioVariationDescription* _description;
    std::shared_ptr<AudioInstance> _newest;
};

} // namespace sorbel
