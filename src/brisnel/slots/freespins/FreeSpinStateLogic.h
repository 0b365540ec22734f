#pragma once

#include "brisnel/common/model/BonusModeStateData.h"
#include "proto/MachineMode.h"

namespace brisnel {

/// Counts free spins. All that it knows of them stands in the machine's state, from which they go on when the player
/// comes back.
class FreeSpinStateLogic {
public:
    FreeSpinStateLogic(std::shared_ptr<FreeSpinModeTypeData> state, const proto::FreeSpinModeDescription& rules)
        : _state(std::move(state)), _maxRetriggers(rules.maxRetriggers) {}

    void onSpin() {
        _hitMaxRetriggers = retriggersRemaining() == 0;
        --_state->remainingSpins;
        ++_state->playedSpins;
    }
    /// A retrigger; there must be one left.
    void onEarnedFreeSpins(std::uint32_t spins) {
        ++_state->retriggersTriggered;
        _state->remainingSpins += spins;
    }
    void onEarnedCoins(double coins) { _state->earnedCoins += coins; }

    std::uint32_t remainingSpins() const { return _state->remainingSpins; }
    /// None also when the rules have become stricter meanwhile.
    std::uint32_t retriggersRemaining() const {
        return _maxRetriggers - std::min(_maxRetriggers, _state->retriggersTriggered);
    }
    /// Whether the last spin began without a retrigger left.
    bool hitMaxRetriggers() const { return _hitMaxRetriggers; }
    /// What the dice said, which is also what a retrigger gives; 0 where there are none.
    std::uint32_t diceSum() const {
        return _state->die1Result && _state->die2Result ? _state->die1Result + _state->die2Result : 0;
    }

    /// With those of the retriggers.
    std::uint32_t freeSpinsAwarded() const { return _state->playedSpins + _state->remainingSpins; }
    /// In hundredths.
    double earnedCoins() const { return _state->earnedCoins; }

private:
    std::shared_ptr<FreeSpinModeTypeData> _state;
    std::uint32_t _maxRetriggers;
    bool _hitMaxRetriggers = false;
};

} // namespace brisnel
