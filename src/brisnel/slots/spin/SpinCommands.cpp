#include "brisnel/slots/spin/SpinCommands.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/CancelAutoSpinEvent.h"

namespace brisnel {

void CancelAutoSpinCommand::execute() {
    bus().dispatchEvent(CancelAutoSpinEvent(CancelAutoSpinEvent::CANCEL_AUTO_SPIN_REDISPATCH));
}

void SendSpinChangeCommand::execute() {
    const std::shared_ptr<SuiteProgressModel> suite = _stats->getSuiteForSlot(_event.modeId);
    const SpinCost& cost = _event.cost;
    _changes->beginSpinChange(_event.modeId, suite ? suite->id : _catalogue->getSuiteForSlot(_event.modeId)->id,
                              _stats->rideStatus(), static_cast<double>(cost.bet));
    _changes->applyBetAward(cost.awardId, -static_cast<double>(cost.bet));
    _changes->applySpinAward(std::string(CommonIdentifiers::AWARD_XP), cost.xp);
    for (const ActualAward& award : _event.awards.awardSums())
        _changes->applySpinAward(std::string(award.awardId), award.delta);
    _changes->batchChange();
}

} // namespace brisnel
