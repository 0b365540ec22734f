/*
 * Hears on the bus what happens on the machine, and passes it on to the player's tournament model
 * and to the announcer of results. Entering puts up the HUD, the end of a spin is counted, and
 * results are told on entering or once a spin sequence has ended. The auto-spin flag is set before
 * the announcer is asked, because it decides which results count.
 */
#include "brisnel/tournaments/TournamentsOnMachine.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/tournaments/hud/TournamentsHUDView.h"

namespace brisnel {

TournamentsOnMachine::TournamentsOnMachine() {
    using Self = TournamentsOnMachine;
    _bus->on(bound<&Self::onMachineEntered>(this));
    _bus->on(bound<&Self::onSpinEnded>(this));
    _bus->on(bound<&Self::onSequenceEnded>(this));
    _bus->on(
        bound(this, [this](const GambleDone& gamble) { _player->handleGamble(gamble.slotId, gamble.balanceChange); }));
    _bus->on(
        bound(this, [this](const SuppressTournamentUpdates& wish) { _player->suppressUpdates = wish.shouldSuppress; }));
}

void TournamentsOnMachine::onMachineEntered(const MachineEntered& event) {
    if (!_switches->tournamentsEnabled)
        return;
    using Panes = TournamentsHUDView::Panes;
    const bool isFreeSpins = event.machine.isFreeSpins();
    event.anchor->setView(create<TournamentsHUDView>(event.machine.slotId, isFreeSpins ? Panes::maxOnly : Panes::all));
    // Free spins get the HUD alone: no result is announced and no tutorial shown.
    if (isFreeSpins)
        return;
    _wins->setAutoSpinOn(false);
    _wins->announce();
    explainFirstRank(event.machine.slotId);
}

void TournamentsOnMachine::onSpinEnded(const SpinEnded& event) {
    // Set first, as areWaiting() looks only for prizes during auto-spin: a prize cancels it, a
    // mere place lets it run on.
    _wins->setAutoSpinOn(event.isAutoSpinOn);
    if (event.isAutoSpinOn && !event.isBonusPending && !event.machine.isFreeSpins() && _wins->areWaiting())
        _bus->tell(CancelAutoSpin{});
    const ActualAward* const coins = event.awards.getAwardSum(CommonIdentifiers::AWARD_COINS);
    // A spin that has won no coins is still handled, with 0.
    _player->handleSpin(event.machine.slotId, coins ? coins->delta : 0);
}

void TournamentsOnMachine::onSequenceEnded(const SpinSequenceEnded& event) {
    if (event.machine.isFreeSpins())
        return;
    _wins->setAutoSpinOn(event.isAutoSpinOn);
    _wins->announce();
    // Whoever lets the machine spin hears of it after that.
    if (!event.isAutoSpinOn)
        explainFirstRank(event.machine.slotId);
}

void TournamentsOnMachine::explainFirstRank(const std::string& slotId) {
    constexpr const char* key = "tournament";
    if (!_player->isActivelyPlayingInTournamentForSlot(slotId) || !_player->hasRank() ||
        _stats->firstTimeFlagModel()->hasSeenById(key))
        return;
    _bus->tell(ShowTutorial{key});
}

} // namespace brisnel
