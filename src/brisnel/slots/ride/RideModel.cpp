/*
 * Decides which prepared outcome, if any, the next spin gets from the player's ride. The ride
 * status in the player's stats says which ride, phase and step the player is at, while _ride,
 * _phase and _outcomes are looked up from it and from the current mode. For each spin nextSpin()
 * follows the status to the right ride, moves on past completed phases, picks an outcome type and
 * draws one of its outcomes at random. Null means that the ride has no say in the spin. The
 * configurations have to be added and beginSpins() called before a ride can take effect.
 */
#include "brisnel/slots/ride/RideModel.h"

#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "proto/SaveChange.h"

#include <algorithm>

namespace brisnel {

void RideModel::addRideConfig(std::shared_ptr<const proto::RideConfig> ride) {
    if (ride->id.empty())
        logError("addRideConfigs config.id was not found.");
    else
        _rides[ride->id] = std::move(ride);
}

// The index holds plain pointers into the mappings, so it is rebuilt each time: a mapping that
// replaces one with the same id would leave them dangling.
void RideModel::addMapping(std::shared_ptr<const proto::OutcomeMapping> mapping) {
    _mappings[mapping->id] = std::move(mapping);
    indexOutcomes();
}

const proto::RideConfig* RideModel::getRideConfig(const std::string& rideId) const {
    return valueIn(_rides, rideId).get();
}

const proto::OutcomeMapping* RideModel::getOutcomeMap(const std::string& modeId) const {
    return valueIn(_mappings, modeId).get();
}

// Type and id both have to match, and the first match in the table wins. The pointer leads into
// the table and is valid as long as that is kept.
const proto::OutcomeEventMapping* RideModel::getEventMapping(std::string_view eventType,
                                                             std::string_view eventId) const {
    if (!_eventMap)
        return nullptr;
    const auto& mappings = _eventMap->mappings;
    const auto found = std::ranges::find_if(mappings, [&](const proto::OutcomeEventMapping& mapping) {
        return mapping.eventType == eventType && *mapping.eventId == eventId;
    });
    return found == mappings.end() ? nullptr : &*found;
}

const proto::OutcomeEventMapping* RideModel::getEventMappingByRideId(std::string_view rideId) const {
    return _eventMap ? findIn(_eventMap->mappings, rideId, &proto::OutcomeEventMapping::rideId) : nullptr;
}

void RideModel::beginSpins(std::string modeId) {
    _currentMode = std::move(modeId);
    indexOutcomes();
}

// Without a mapping for the mode the index stays unset, which nextSpin() takes as having no
// outcomes. If a type is listed twice, the last one counts.
void RideModel::indexOutcomes() {
    _outcomes.reset();
    if (const proto::OutcomeMapping* const mapping = getOutcomeMap(_currentMode)) {
        _outcomes.emplace();
        for (const proto::OutcomeConfig& outcome : mapping->outcomes)
            (*_outcomes)[outcome.type] = &outcome;
    }
}

// Needs the ride's configuration to be there already. The coins at the start of the phase aren't
// touched here, because clearing _phase makes the next spin go through startNextPhase(), which
// sets them.
bool RideModel::assign(const std::string& rideId) {
    if (!getRideConfig(rideId))
        return false;
    proto::RideStatus& status = _stats->rideStatus();
    status.phaseIndex = 0;
    status.phase = 0;
    status.rideId = rideId;
    // A phase of the ride before, or of the same ride in an earlier run, is not gone on with.
    _phase = nullptr;
    logInfo("ASSIGNED TO RIDE: {0}", rideId);
    _changes->record(proto::RideStatusChange{.rideStatus = proto::RideStatus{.rideId = rideId}, .rideComplete = false});
    return true;
}

const proto::Gaffe* RideModel::nextSpin() {
    // Stops that were set beforehand go first, are used once, and don't move the ride on. They are
    // copied to a member so that the returned pointer outlives this call.
    if (_nextStops) {
        _lastStops = *std::exchange(_nextStops, std::nullopt);
        return &_lastStops;
    }
    if (_stats->rideStatus().rideId->empty())
        return nullptr;
    followRide();
    // The order matters: reachPhase() reads _ride, so that is checked before. When it returns
    // false the ride has ended, and _ride, _phase and _outcomes are cleared.
    if (!_outcomes || !_ride || !reachPhase())
        return nullptr;

    const std::string* const type = nextOutcomeType();
    const auto outcome = type ? _outcomes->find(*type) : _outcomes->end();
    const bool isListed = outcome != _outcomes->end() && !outcome->second->outcomes.empty();
    // In free spins a type without outcomes leaves the step as it is, so it is tried again later.
    // Elsewhere the step is used up although the spin gets no outcome.
    if (!isListed && isInFreeSpins())
        return nullptr;
    proto::RideStatus& status = _stats->rideStatus();
    logInfo("Next spin type: {0}, idx: {1}, phase: {2}", type ? *type : "", *status.phaseIndex, *status.phase);
    // With a sequence of 3, the spin at index 2 leaves 3 behind, and the next call finds the phase
    // complete.
    status.phaseIndex = status.phaseIndex + 1;
    if (!isListed)
        return nullptr;
    const std::vector<proto::Gaffe>& gaffes = outcome->second->outcomes;
    return &gaffes[RandomNumberGeneratorUtil::getNextInt(static_cast<std::int32_t>(gaffes.size()))];
}

// The slot found for the current mode goes by another id, so the mode is one that belongs to that
// slot.
bool RideModel::isInFreeSpins() const {
    const auto slot = _stats->getSlot(_currentMode);
    return slot && slot->id != _currentMode;
}

// Only the id is compared, so a configuration that is added again for the ride in progress isn't
// taken up midway. _phase points into the old ride and has to go before it.
void RideModel::followRide() {
    const std::string& rideId = *_stats->rideStatus().rideId;
    if (_ride && _ride->id == rideId)
        return;
    _phase = nullptr;
    _ride = valueIn(_rides, rideId);
}

// This is a loop because a phase just started can be complete already, for example when its
// sequence is empty.
bool RideModel::reachPhase() {
    while (isPhaseComplete()) {
        if (!startNextPhase()) {
            finishRide();
            return false;
        }
    }
    return true;
}

// A phase ends when its steps are used up or the player has lost or won enough since its start.
// With thresholds of 300 down and 200 up and a start at 1000, all in units of proto::coin, it ends
// at 700 or less, or at 1200 or more. Anything missing from the status counts as complete, so that
// startNextPhase() fills it in.
bool RideModel::isPhaseComplete() const {
    const proto::RideStatus& status = _stats->rideStatus();
    if (!_phase || !status.phase.has() || !status.phaseIndex.has() || !status.coinsAtStartOfPhase.has())
        return true;
    const double gain = _player->coins() - static_cast<double>(*status.coinsAtStartOfPhase);
    return status.phaseIndex >= _phase->outcomeSequences.size() ||
           (_phase->minCoinDeltaThreshold.has() && gain <= -proto::coin * _phase->minCoinDeltaThreshold) ||
           (_phase->maxCoinDeltaThreshold.has() && gain >= proto::coin * _phase->maxCoinDeltaThreshold);
}

bool RideModel::startNextPhase() {
    proto::RideStatus& status = _stats->rideStatus();
    const auto advance = [&] {
        status.phase = status.phase + 1;
        status.phaseIndex = 0;
    };
    // Without a phase the ride was just taken up, and goes on where the player left it.
    if (_phase)
        advance();
    // Also set when a ride is taken up again, so gains and losses are then measured from the
    // present coins.
    status.coinsAtStartOfPhase = static_cast<std::uint64_t>(_player->coins());
    // Phases that the ride names but doesn't define are skipped. From "a" in the sequence a, x, b
    // with x undefined, the place goes from 0 to 1 and on to 2. Running off the end returns false,
    // which ends the ride.
    for (; status.phase < _ride->phaseSequence.size(); advance()) {
        const std::string& phaseId = _ride->phaseSequence[status.phase];
        _phase = findIn(_ride->phases, phaseId, &proto::PhaseConfig::id);
        if (_phase) {
            logInfo("NOW ON PHASE: {0}", phaseId);
            return true;
        }
        logWarn("The ride {0} has no phase {1}", _ride->id, phaseId);
    }
    return false;
}

void RideModel::finishRide() {
    _changes->record(proto::RideStatusChange{.rideComplete = true});
    _stats->rideStatus() = {};
    // A ride assigned after this one gets no outcomes until indexOutcomes() has run again.
    _outcomes.reset();
    _phase = nullptr;
    _ride = nullptr;
    logInfo("RIDE COMPLETE");
}

// The first guard whose threshold isn't below the player's coins overrides the sequence, so the
// order of the guards counts: at 80 coins, thresholds of 500 and 100 in that order choose the 500.
// Without such a guard the step is read from the sequence, where reachPhase() has made sure that
// the index is in range.
const std::string* RideModel::nextOutcomeType() const {
    const auto guard = std::ranges::find_if(
        _phase->guards, [&](const proto::GuardRail& rail) { return rail.threshold >= _player->coins(); });
    if (guard == _phase->guards.end())
        return &_phase->outcomeSequences[*_stats->rideStatus().phaseIndex];

    std::vector<std::uint32_t> weights;
    for (const proto::OverrideConfig& override : guard->overrides)
        weights.push_back(override.weight);
    // Also true for a guard without overrides, so a draw is made only if some weight is above
    // zero.
    if (std::ranges::all_of(weights, [](std::uint32_t weight) { return weight == 0; }))
        return nullptr;
    return &guard->overrides[RandomNumberGeneratorUtil::getRandomIndexWithUintWeight(weights)].outcome;
}

} // namespace brisnel
