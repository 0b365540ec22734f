#include "brisnel/tournaments/TournamentsOnMachine.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/TournamentsContextEvent.h"
#include "sorbel/display/widget/AnchorView.h"

using platform::bound;
using platform::record;
using sorbel::EventOf;

namespace brisnel {

TournamentsOnMachine::TournamentsOnMachine() {
    using Self = TournamentsOnMachine;
    _bus->addEventListener(MachineEntered::TYPE, bound<&Self::onMachineEntered>(this));
    _bus->addEventListener(SpinStarted::TYPE, bound<&Self::onSpinStarted>(this));
    _bus->addEventListener(SpinEnded::TYPE, bound<&Self::onSpinEnded>(this));
    _bus->addEventListener(SpinSequenceEnded::TYPE, bound<&Self::onSequenceEnded>(this));
}

void TournamentsOnMachine::tell(const char* type, std::shared_ptr<platform::Record> data) {
    _bus->dispatchEvent(sorbel::TarnelDataEvent(type, std::move(data)));
}

void TournamentsOnMachine::onMachineEntered(const EventOf<MachineEntered>& event) {
    if (!_switches->tournamentsEnabled)
        return;
    tell(TournamentsContextEvent::SHOW_SLOT_HUD,
         record({{"slotId", event->machine.slotId}, {"anchor", event->anchor}}));
    if (!event->machine.isFreeSpins())
        tell(TournamentsContextEvent::CHECK_UNCLAIMED_WINS);
}

void TournamentsOnMachine::onSpinStarted(const EventOf<SpinStarted>& event) {
    if (event->isByHand)
        tell(TournamentsContextEvent::COLLAPSE_MORE_PANE);
}

void TournamentsOnMachine::onSpinEnded(const EventOf<SpinEnded>& event) {
    if (event->isAutoSpinOn && !event->isBonusPending && !event->machine.isFreeSpins())
        tell(TournamentsContextEvent::CHECK_CANCEL_AUTOSPIN);
    const ActualAward* const coins = event->awards.getAwardSum(CommonIdentifiers::AWARD_COINS);
    tell(TournamentsContextEvent::HANDLE_SLOT_SPIN_DONE, record({{"slotId", event->machine.slotId},
                                                                 {"coinsWon", coins ? coins->delta : 0},
                                                                 {"betAmount", event->cost.bet}}));
}

void TournamentsOnMachine::onSequenceEnded(const EventOf<SpinSequenceEnded>& event) {
    if (!event->machine.isFreeSpins())
        tell(TournamentsContextEvent::CHECK_UNCLAIMED_WINS);
}

} // namespace brisnel
