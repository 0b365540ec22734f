#pragma once

#include "brisnel/common/OpenPage.h"
#include "platform/context/Injector.h"
#include "platform/display/NativeStage.h"
#include "sorbel/audio/AudioEngine.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

namespace brisnel {

/// An advertisement covers the game, which makes no sound for as long as this is there.
class Silence {
public:
    /// Calls back when the player touches the game: then the advertisement has gone, also when the network hasn't said
    /// so.
    explicit Silence(Callback<void()> onGameTouched) {
        _audio->muteAllSounds();
        _audio->pauseAllSounds();
        DisplayGlobalContext::screenManager().stage().touchInput().pressed.add(
            bound(_life.get(), [onGameTouched = std::move(onGameTouched)](const Node* touched) {
                if (!touched || !dynamic_cast<const NativeStage*>(&touched->root()))
                    onGameTouched();
            }));
    }
    ~Silence() {
        _audio->unMuteAllSounds();
        _audio->resumeAllSounds();
    }
    Silence(const Silence&) = delete;
    Silence& operator=(const Silence&) = delete;

private:
    class Life : public Described<Life, Object> {};

    std::shared_ptr<Life> _life = create<Life>();
    Shared<AudioEngine> _audio;
    OpenPage _page;
};

} // namespace brisnel
