/*
 * Shows the machine's games as a list of entries and points out the one that will be played. The
 * entries are made once at initialisation, then the steps run in a chain: the intro animation, the
 * light going around, the reveal, and a short pause before the caller is told. Each step is
 * started by the end of the one before it, so a step that is not called back holds up the whole
 * chain.
 */
#include "brisnel/slots/atw/ATWPickerIntroPopup.h"

#include "platform/tween/Playable.h"
#include "sorbel/game/audio/GameAudioViewEvents.h"

namespace brisnel {

void ATWPickerIntroPopup::onInitialize() {
    for (const std::string& mode : _modes) {
        _entries.push_back(create<ATWPickerMenuView>(_pack, PICKER_MODE_NAME_PREFIX + mode));
        _layoutMenu->addEntry(_entries.back());
    }
}

void ATWPickerIntroPopup::transitionIn(Callback<void()> callback) {
    _whenIn = std::move(callback);
    play("intro", bound<&ATWPickerIntroPopup::begin>(this));
    GameAudioViewEvents::triggerPlayMusic(*_layoutMenu, "ATW_picker_intro_music");
}

void ATWPickerIntroPopup::begin() {
    // A single entry leaves nothing to choose from, so the light is skipped.
    if (_entries.size() > 1)
        lightNext();
    else
        reveal();
}

/// Twice around, and on to the chosen one.
void ATWPickerIntroPopup::lightNext() {
    // With three entries and position 1 this stops after 8 lights: 0, 1, 2, 0, 1, 2, 0, 1. The
    // last one lit is thus the chosen one.
    if (_numLit == 2 * _entries.size() + _position + 1)
        reveal();
    else
        _entries[_numLit++ % _entries.size()]->elementAsContainer()->playDisplayState(
            "cycle", bound<&ATWPickerIntroPopup::lightNext>(this));
}

void ATWPickerIntroPopup::reveal() {
    _entries.at(_position)->elementAsContainer()->playDisplayState("reveal",
                                                                   bound<&ATWPickerIntroPopup::tellAfterAWhile>(this));
}

void ATWPickerIntroPopup::tellAfterAWhile() {
    constexpr double seconds = 1;
    // The exchange empties the member, so the callback is handed on only once.
    delayedCall(seconds, std::exchange(_whenIn, nullptr));
}

} // namespace brisnel
