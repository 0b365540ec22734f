/*
 * Turns server answers and save results into one signal that tells when an outage begins or ends.
 * Both causes go through set(), which compares the state before and after.
 */
#include "brisnel/screens/hud/OutageWatch.h"

#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/rest/GetVersion.h"
#include "brisnel/save/SaveEvents.h"

namespace brisnel {

OutageWatch::OutageWatch() {
    _bus->on(bound<&OutageWatch::onAnswer>(this));
    _bus->on<SavingFailed>(bound(this, [this] { set(_isSilent, _failedSaves + 1); }));
    _bus->on<ChangesSaved, NothingToSave, PlayerLoaded>(bound(this, [this] { set(_isSilent, 0); }));
}

void OutageWatch::onAnswer(const ServerAnswered& answer) {
    constexpr double patienceMs = 5000, firstLookMs = 2000, nextLookMs = 10'000;
    if (answer.isWell) {
        _patience.stop();
        _nextLook.stop();
        // An answer ends the silence but leaves the failed saves, which only a save event or a
        // loaded player clears.
        return set(false, _failedSaves);
    }
    // Further failures don't start the five seconds anew.
    if (!_isSilent && !_patience.isSet())
        _patience.set(patienceMs, bound(this, [this] { set(true, _failedSaves); }));
    _nextLook.set(_isSilent ? nextLookMs : firstLookMs, [] { server().ask(GetVersion{}); });
}

void OutageWatch::set(bool isSilent, int failedSaves) {
    const bool wasOut = isOut();
    _isSilent = isSilent;
    _failedSaves = failedSaves;
    // A second failed save in a row is told, a third isn't.
    if (isOut() != wasOut)
        changed.dispatch(isOut());
}

} // namespace brisnel
