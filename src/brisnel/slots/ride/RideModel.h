#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Injector.h"
#include "proto/Ride.h"

#include <unordered_map>

namespace brisnel {

/// Takes a player through a scripted ride: for each spin it names the stops that the reels have to show, if any.
class RideModel : public Described<RideModel, Object> {
public:
    explicit RideModel(std::shared_ptr<BasePlayerModel> player = Shared<BasePlayerModel>(),
                       std::shared_ptr<PlayerStatsModel> stats = Shared<PlayerStatsModel>(),
                       std::shared_ptr<SaveDeltaHelper> changes = Shared<SaveDeltaHelper>())
        : _player(std::move(player)), _stats(std::move(stats)), _changes(std::move(changes)) {
        _stats->onEachLoad(bound(this, [this] { _phase = nullptr; }));
    }

    void addRideConfig(std::shared_ptr<const proto::RideConfig> ride);
    void addMapping(std::shared_ptr<const proto::OutcomeMapping> mapping);
    const proto::RideConfig* getRideConfig(const std::string& rideId) const;
    const proto::OutcomeMapping* getOutcomeMap(const std::string& modeId) const;

    /// Which events start which ride; none until it is loaded.
    const std::shared_ptr<const proto::OutcomeEventMappings>& eventMap() const { return _eventMap; }
    void setEventMap(std::shared_ptr<const proto::OutcomeEventMappings> eventMap) { _eventMap = std::move(eventMap); }
    /// The ride that an event starts. Without an event id it is one that asks for none.
    const proto::OutcomeEventMapping* getEventMapping(std::string_view eventType, std::string_view eventId) const;
    const proto::OutcomeEventMapping* getEventMappingByRideId(std::string_view rideId) const;

    /// The machine mode that the player is in; empty before the first. Setting it alone doesn't begin its spins.
    const std::string& currentMode() const { return _currentMode; }
    void setCurrentMode(std::string modeId) { _currentMode = std::move(modeId); }
    /// From now on, spins are those of that mode. Without a mode nothing is forced.
    void beginSpins(std::string modeId);

    /// Puts the player at the start of a ride, and records that. False when the ride isn't loaded.
    bool assign(const std::string& rideId);

    /// The stops for the spin that is being evaluated; none when it is free. Moves the ride on by one spin. What free
    /// spins can't show, such as a lucky pack, waits for the machine's own.
    const proto::Gaffe* nextSpin();

    /// Has the next spin stop there, for those who try out the game. A ride waits for the one after it.
    void setNextStops(proto::Gaffe stops) { _nextStops = std::move(stops); }

private:
    /// Lets the outcome types be found that the current mode has.
    void indexOutcomes();
    bool isInFreeSpins() const;
    /// Takes up the player's ride, if it is another than before.
    void followRide();
    /// Goes on to the phase that the next spin belongs to. False when the ride has ended.
    bool reachPhase();
    bool isPhaseComplete() const;
    bool startNextPhase();
    void finishRide();
    /// What the next spin has to show; none when a guard rail is in force that allows nothing.
    const std::string* nextOutcomeType() const;

    std::shared_ptr<BasePlayerModel> _player;
    std::shared_ptr<PlayerStatsModel> _stats;
    std::shared_ptr<SaveDeltaHelper> _changes;

    std::unordered_map<std::string, std::shared_ptr<const proto::RideConfig>> _rides;
    std::unordered_map<std::string, std::shared_ptr<const proto::OutcomeMapping>> _mappings;
    std::shared_ptr<const proto::OutcomeEventMappings> _eventMap;

    std::string _currentMode;
    /// By type; none when the current mode has no outcomes of its own, so that no spin can be forced.
    std::optional<std::unordered_map<std::string_view, const proto::OutcomeConfig*>> _outcomes;
    std::shared_ptr<const proto::RideConfig> _ride;
    const proto::PhaseConfig* _phase = nullptr;

    std::optional<proto::Gaffe> _nextStops;
    proto::Gaffe _lastStops;
};

} // namespace brisnel
