/*
 * Tracks how far an action has come, as a fraction that only onTick() renews; isDone() and
 * timeRemaining() read that fraction.
 */
#include "brisnel/common/action/BaseAction.h"

#include <algorithm>

namespace brisnel {

void BaseAction::onTick(std::uint32_t deltaMs) {
    _elapsed += deltaMs;
    _fractionDone = _duration ? static_cast<double>(_elapsed) / _duration : 1;
}

bool BaseAction::isDone() const {
    constexpr double epsilon = 0.001;
    // The tolerance is relative: 10,000 ms count as done at 9,995.
    return 1 - _fractionDone < epsilon;
}

std::uint32_t BaseAction::timeRemaining() const {
    return static_cast<std::uint32_t>(_duration * std::max(0.0, 1 - _fractionDone));
}

void BaseAction::dispose() {
    _queue = nullptr;
    _isDisposed = true;
}

} // namespace brisnel
