/*
 * Carries sound settings between the panel's controls and the game's audio. On registering, the
 * mediator reads the volumes from the engine and shows them; from then on changes travel the other
 * way, from a control through the panel's signal to the audio manager.
 */
#include "brisnel/showcase/SoundPanel.h"

using platform::bound;
using sorbel::AudioCategory;

namespace brisnel {

void SoundPanel::onInitialize() {
    constexpr double scale = 0.6;
    _slider->element()->setScale(scale);
    _volumeSlot->setView(_slider);
    bindEvent("Sound_CHANGE", bound<&SoundPanel::tellChange>(this));
    bindEvent(SlotsSlider::newValueOf(_slider->name()), bound(this, [this](sorbel::IDataEvent& event) {
                  // Kept before tellChange(), which takes the volume from this field and not from
                  // the event.
                  _volume = event.get("value").number() / SlotsSlider::MAX_VALUE;
                  tellChange();
              }));
    bindEvent("Sound_TRY", bound(this, [this](sorbel::IDataEvent& event) {
                  triggerNodeEvent(event.get("name").text(), "sound_panel");
              }));
}

void SoundPanel::show(const SoundSettings& settings) {
    _volume = settings.volume;
    _music->setSelected(settings.hasMusic);
    _effects->setSelected(settings.hasEffects);
    _slider->callWhenInitialized(bound(this, [this] {
        // The volume is a share of the way between the limits: with limits of 20 and 220, 0.25
        // puts the slider at 70.
        const double x = _slider->leftLimit() + _volume * (_slider->rightLimit() - _slider->leftLimit());
        _slider->setSlider(x, static_cast<int>(_volume * SlotsSlider::MAX_VALUE));
    }));
}

void SoundPanel::tellChange() {
    changed.dispatch({_volume, _music->isSelected(), _effects->isSelected()});
}

void SoundPanelMediator::onRegister() {
    // Shown before the signal is listened to, so a change told during show() doesn't reach
    // apply().
    view().show({_engine->globalVolume(), _engine->categoryVolume(AudioCategory::music) > 0,
                 _engine->categoryVolume(AudioCategory::sfx) > 0});
    view().changed.add(bound<&SoundPanelMediator::apply>(this));
}

void SoundPanelMediator::apply(const SoundSettings& settings) {
    _audio->setGlobalVolume(settings.volume);
    _audio->setMusicMuted(!settings.hasMusic);
    _audio->setSfxMuted(!settings.hasEffects);
}

} // namespace brisnel
