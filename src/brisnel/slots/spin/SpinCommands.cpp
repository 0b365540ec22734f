/*
 * Turns a finished spin into one record to be saved, then credits the wallet with what it brought.
 * The bet goes only into the record, while winnings and XP go into both.
 */
#include "brisnel/slots/spin/SpinCommands.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "proto/SaveChange.h"

namespace brisnel {

void SendSpinChangeCommand::execute(const SpinChange& spin) {
    using namespace CommonIdentifiers;
    const std::shared_ptr<SuiteProgressModel> suite = _stats->getSuiteForSlot(spin.modeId);
    const SpinCost& cost = spin.cost;
    // Negative, since it is a cost: a bet of 50 is recorded as an award of -50.
    const proto::Award bet = toAward(cost.awardId, -static_cast<double>(cost.bet));
    std::vector<ActualAward> won = spin.awards.awardSums();
    // Added before the conversion, so that XP is recorded and credited like a win.
    won.push_back({.awardId = AWARD_XP, .multiplier = 1, .delta = static_cast<double>(cost.xp)});
    const proto::Awards awards = BonusStateHelper::generateProtoAwardsFromActualAwards(won);

    proto::SpinChange change{.machineId = spin.modeId,
                             .suiteId = suite ? suite->id : _catalogue->getSuiteForSlot(spin.modeId)->id,
                             .awards = {bet},
                             .betAmount = cost.bet};
    // Appended after the bet, which stays the first award of the record.
    change.awards.insert(change.awards.end(), awards.begin(), awards.end());
    if (!_stats->rideStatus().rideId->empty())
        change.rideStatus = _stats->rideStatus();
    // The bet was paid when the reels began to turn.
    _changes->record(std::move(change), SaveDeltaHelper::Payment::apart);
    for (const proto::Award& award : awards)
        _wallet->credit(award);
}

} // namespace brisnel
