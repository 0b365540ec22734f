#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "platform/sound/Sound.h"

namespace platform {

class Mixer;
class Voice;

struct SoundTransform {
    /// 1 leaves the sound as it is; there is no upper bound.
    double volume = 1;
    /// From -1, left alone, to 1, right alone.
    double pan = 0;

    /// What becomes of each ear's part.
    SoundFrame gain() const;
};

/// One playing of a sound. It stops when nobody holds it any more.
class SoundChannel : public Described<SoundChannel, Object> {
public:
    ~SoundChannel() override { stop(); }

    /// Milliseconds from the start of the sound; 0 once it has ended.
    double position() const;
    void setTransform(SoundTransform transform);
    /// Ends the sound without a word.
    void stop();

    /// The sound has ended by itself. Heard between frames and a moment early: a sound that is played in answer follows
    /// this one without a gap.
    Signal<> completed;

private:
    friend class Mixer;

    Mixer* _mixer = nullptr;
    Voice* _voice = nullptr;
};

} // namespace platform
