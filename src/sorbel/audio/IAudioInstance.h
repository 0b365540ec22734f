#pragma once

#include <optional>

namespace sorbel {

/// What a caller changes in a sound while it plays: values that replace those of the sound, and values that are added.
struct AudioPlaybackData {
    std::optional<double> pitch = {};
    std::optional<double> pan = {};
    std::optional<double> volume = {};
    std::optional<double> deltaPitch = {};
    std::optional<double> deltaPan = {};
    std::optional<double> deltaVolume = {};
};

/// Something that the audio engine plays by its name: a sound, a set of sounds at once, or one of several in turn.
class IAudioInstance {
public:
    virtual ~IAudioInstance() = default;
    /// False when nothing plays: the sound isn't loaded, or too many play already.
    virtual bool play(const AudioPlaybackData& data = {}) = 0;
    /// Changes what plays now, and nothing that plays later.
    virtual void setPlaybackData(const AudioPlaybackData& data) = 0;
    virtual void stop() = 0;
};

} // namespace sorbel
