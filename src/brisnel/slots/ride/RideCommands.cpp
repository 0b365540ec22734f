/*
 * Connects what happens in the game with the ride model: entering a machine resumes the player's
 * ride, and a trigger may put the player on a new one. Both go through RequestRideConfig, which
 * fetches only what the model lacks and calls back when everything is there. The callbacks run
 * later than execute() may last, so they hold copies of the values they need and shared references
 * to the model or the command.
 */
#include "brisnel/slots/ride/RideCommands.h"

#include "platform/core/Log.h"

namespace brisnel {

// The mode is set first, as a request without a mode falls back to the current one. If loading
// fails, the spins begin with an empty mode, so that no outcomes of the entered machine are used.
void ContinueRideCommand::execute(const MachineEntered& event) {
    const std::string& mode = event.machine.modeId;
    _rides->setCurrentMode(mode);
    if (const std::string& ride = _stats->rideStatus().rideId; !ride.empty())
        bus().tell(RequestRideConfig{ride, mode, [rides = _rides, mode] { rides->beginSpins(mode); },
                                     [rides = _rides] { rides->beginSpins(""); }});
}

void RequestRideConfigCommand::execute(const RequestRideConfig& request) {
    _onFail = request.onFail;
    constexpr const char* eventsName = "outcome_events";
    const std::string modeId = request.modeId.empty() ? _rides->currentMode() : request.modeId;
    const std::string rideName = request.rideId + "_config";
    const std::string outcomesName = modeId + "_outcomes";
    const bool hasRide = _rides->getRideConfig(request.rideId);
    const bool hasOutcomes = _rides->getOutcomeMap(modeId);
    if (hasRide && hasOutcomes) {
        request.onSuccess();
        return;
    }
    _barrier.onComplete = request.onSuccess;
    // All names are registered before the first load, because a load with nothing to fetch
    // completes its task at once and could otherwise finish the barrier too early. A request with
    // neither ride nor mode, made in mode "m1", registers "_config", "m1_outcomes" and
    // "outcome_events", and "_config" is completed without a fetch.
    for (const std::string& name : {rideName, outcomesName, std::string(eventsName)})
        _barrier.addPendingTask(name);
    load(!request.rideId.empty() && !hasRide, rideName, &RideModel::addRideConfig);
    load(!modeId.empty() && !hasOutcomes, outcomesName, &RideModel::addMapping);
    load(!_rides->eventMap(), eventsName, &RideModel::setEventMap);
}

template <class T>
void RequestRideConfigCommand::load(bool isMissing, const std::string& name,
                                    void (RideModel::*keep)(std::shared_ptr<const T>)) {
    if (!isMissing) {
        _barrier.completePendingTask(name);
        return;
    }
    // Keeps the command, and with it the barrier, alive until the answer comes.
    const auto self = sharedFrom(this);
    const auto onLoaded = [self, name, keep](std::shared_ptr<const T> config) {
        (*self->_rides.*keep)(std::move(config));
        self->_barrier.completePendingTask(name);
    };
    injector().get<ConfigService>()->getConfig<T>(name, onLoaded, [self] {
        if (self->_onFail)
            self->_onFail();
    });
}

// The choice needs the table of events, so without one it is put off until the table has been
// loaded, with a copy of the event.
void TriggerRideCommand::execute(const TriggerRide& event) {
    if (_rides->eventMap())
        chooseRide(event);
    else
        bus().tell(RequestRideConfig{"", "", [self = sharedFrom(this), event] { self->chooseRide(event); }});
}

void TriggerRideCommand::chooseRide(const TriggerRide& event) {
    const proto::OutcomeEventMapping* const mapping = _rides->getEventMapping(event.eventType, event.eventId);
    if (!mapping)
        return;
    const proto::OutcomeEventMapping* const current = _rides->getEventMappingByRideId(*_stats->rideStatus().rideId);
    // Only a strictly higher priority keeps the current ride: 6 stays against 5, but 5 gives way
    // to another 5. A current ride that isn't in the table always gives way.
    if (current && current->priority > mapping->priority) {
        logInfo("NOT ASSIGNED TO NEW RIDE");
        return;
    }
    bus().tell(RequestRideConfig{mapping->rideId, "", [self = sharedFrom(this), rideId = std::string(mapping->rideId)] {
                                     // assign() refuses a ride whose configuration the model
                                     // doesn't have, and then nobody is told of an assignment.
                                     if (self->_rides->assign(rideId))
                                         self->bus().tell(RideAssigned{});
                                 }});
}

} // namespace brisnel
