/*
 * Runs actions strictly in turn: the front one gets the ticks, and when it is done it is disposed
 * of, removed, and the next one started. Time beyond its end is carried into the next tick.
 * Actions may change the queue from their own calls, so the queue is looked at again after them.
 */
#include "brisnel/common/action/ActionQueue.h"

#include "platform/core/Find.h"

#include <algorithm>
#include <numeric>

namespace brisnel {

void BaseAction::onTick(std::uint32_t deltaMs) {
    _elapsed += deltaMs;
    // Without a duration the division would have no usable result, so such an action is done at
    // its first tick.
    _fractionDone = _duration ? static_cast<double>(_elapsed) / _duration : 1;
}

bool BaseAction::isDone() const {
    constexpr double epsilon = 0.001;
    return 1 - _fractionDone < epsilon;
}

std::uint32_t BaseAction::timeRemaining() const {
    return static_cast<std::uint32_t>(_duration * std::max(0.0, 1 - _fractionDone));
}

void BaseAction::dispose() {
    _queue = nullptr;
    _isDisposed = true;
}

void ActionQueue::enqueue(std::shared_ptr<BaseAction> action) {
    if (findIn(_actions, action))
        return;
    // Set before start(), so that the action can reach its queue from there.
    action->_queue = this;
    _actions.push_back(action);
    if (_actions.size() == 1)
        action->start();
}

void ActionQueue::onTick(std::uint32_t deltaMs) {
    if (_actions.empty())
        return;
    // The action may clear the queue.
    const std::shared_ptr<BaseAction> action = _actions.front();
    const std::uint32_t passedMs = deltaMs + std::exchange(_leftMs, 0);
    action->onTick(passedMs);
    if (action->isDisposed() || !action->isDone())
        return;
    // An action can also end by more than its time.
    const std::uint32_t leftMs = std::min(passedMs, action->overtime());
    action->dispose();
    // dispose() can be overridden and may have changed the queue.
    if (_actions.empty() || _actions.front() != action)
        return;
    _actions.pop_front();
    if (_actions.empty())
        return;
    // Stored before start(), so that a clearQueue() from there resets it. The copy of the pointer
    // below keeps the action alive meanwhile.
    _leftMs = leftMs;
    std::shared_ptr(_actions.front())->start();
}

void ActionQueue::clearQueue() {
    _leftMs = 0;
    // The list is emptied first, so disposing can't disturb the loop.
    for (const auto& action : std::exchange(_actions, {}))
        action->dispose();
}

std::uint32_t ActionQueue::timeRemaining() const {
    return std::accumulate(_actions.begin(), _actions.end(), 0u,
                           [](std::uint32_t sum, const auto& action) { return sum + action->timeRemaining(); });
}

} // namespace brisnel
