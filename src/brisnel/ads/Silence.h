#pragma once

#include "platform/context/Injector.h"
#include "sorbel/audio/AudioEngine.h"

namespace brisnel {

/// An advertisement covers the game, which makes no sound for as long as this is there.
class Silence {
public:
    Silence() {
        _audio->muteAllSounds();
        _audio->pauseAllSounds();
    }
    ~Silence() {
        _audio->unMuteAllSounds();
        _audio->resumeAllSounds();
    }
    Silence(const Silence&) = delete;
    Silence& operator=(const Silence&) = delete;

private:
    Shared<AudioEngine> _audio;
};

} // namespace brisnel
