/*
 * Declares a panel with two toggles and a volume, and the mediator that joins it to the audio.
 * SoundSettings passes both ways between them, in through show() and out through the signal, with
 * all three settings each time. The panel itself holds no audio object.
 */
#pragma once

#include "brisnel/ui/SlotsSlider.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/display/widget/AnchorView.h"
#include "sorbel/game/audio/GameAudioManager.h"

namespace brisnel {

/// What of the sound the player hears.
struct SoundSettings {
    /// From 0 to 1.
    double volume;
    bool hasMusic;
    bool hasEffects;
};

/// Switches and a slider for the sound, and buttons to try it.
class SoundPanel : public platform::Described<SoundPanel, sorbel::View> {
public:
    using Described::Described;

    static void describe(platform::Description<SoundPanel>& panel) {
        panel.assets<&SoundPanel::_music, &SoundPanel::_effects>().asset<&SoundPanel::_volumeSlot>({.name = "volume"});
    }

    /// The player has changed something.
    platform::Signal<const SoundSettings&> changed;

    void show(const SoundSettings& settings);

protected:
    void onInitialize() override;

private:
    void tellChange();

    std::shared_ptr<sorbel::UIToggleButton> _music, _effects;
    std::shared_ptr<sorbel::AnchorView> _volumeSlot;
    // Made here rather than taken from the assets; onInitialize() puts it into the volume slot.
    // Its name is also what the event for new values is derived from.
    std::shared_ptr<SlotsSlider> _slider = platform::create<SlotsSlider>("volumeSlider");
    // Kept beside the slider, because a toggle sends the volume along, too.
    double _volume = 1;
};

class SoundPanelMediator : public platform::Described<SoundPanelMediator, sorbel::ViewMediator<SoundPanel>> {
public:
    SoundPanelMediator(std::shared_ptr<SoundPanel> panel, std::shared_ptr<sorbel::GameAudioManager> audio,
                       std::shared_ptr<sorbel::AudioEngine> engine)
        : Described(std::move(panel)), _audio(std::move(audio)), _engine(std::move(engine)) {}

    void onRegister() override;

private:
    void apply(const SoundSettings& settings);

    // The manager takes the changes, while the engine is only read, for the first display.
    std::shared_ptr<sorbel::GameAudioManager> _audio;
    std::shared_ptr<sorbel::AudioEngine> _engine;
};

} // namespace brisnel
