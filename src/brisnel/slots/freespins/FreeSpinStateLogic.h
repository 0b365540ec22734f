#pragma once

#include "brisnel/common/model/BonusModeStateData.h"
#include "proto/MachineMode.h"

namespace brisnel {

/// Counts the free spins of one visit. What is left of them stands in the machine's state, from which they go on when
/// the player comes back.
class FreeSpinStateLogic {
public:
    FreeSpinStateLogic(std::shared_ptr<FreeSpinModeTypeData> state, const proto::FreeSpinModeDescription& rules)
        : _state(std::move(state)), _maxRetriggers(rules.maxRetriggers), _freeSpinsAwarded(_state->remainingSpins) {}

    void onSpin() {
        _hitMaxRetriggers = retriggersRemaining() == 0;
        --_state->remainingSpins;
    }
    /// A retrigger; there must be one left.
    void onEarnedFreeSpins(std::uint32_t spins) {
        ++_state->retriggersTriggered;
        _state->remainingSpins += spins;
        _freeSpinsAwarded += spins;
    }
    void onEarnedCoins(double coins) { _earnedCoins += coins; }

    std::uint32_t remainingSpins() const { return _state->remainingSpins; }
    std::uint32_t retriggersRemaining() const { return _maxRetriggers - _state->retriggersTriggered; }
    /// Whether the last spin began without a retrigger left.
    bool hitMaxRetriggers() const { return _hitMaxRetriggers; }
    /// What the dice said, which is also what a retrigger gives; 0 where there are none.
    std::uint32_t diceSum() const {
        return _state->die1Result && _state->die2Result ? _state->die1Result + _state->die2Result : 0;
    }

    /// With those of the retriggers.
    std::uint32_t freeSpinsAwarded() const { return _freeSpinsAwarded; }
    /// In hundredths.
    double earnedCoins() const { return _earnedCoins; }

private:
    std::shared_ptr<FreeSpinModeTypeData> _state;
    std::uint32_t _maxRetriggers;
    bool _hitMaxRetriggers = false;
    std::uint32_t _freeSpinsAwarded;
    double _earnedCoins = 0;
};

} // namespace brisnel
