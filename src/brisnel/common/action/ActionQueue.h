#pragma once

#include "brisnel/common/action/BaseAction.h"

#include <deque>
#include <memory>

namespace brisnel {

/// Runs actions one after another. Whoever owns it ticks it.
class ActionQueue : public ITickHandler {
public:
    /// Starts the action now if nothing else is in the queue. One that is in it already stays where it is.
    void enqueue(std::shared_ptr<BaseAction> action);
    /// Moves the first action on. When that has ended, the next one starts, and gets the next tick.
    void onTick(std::uint32_t deltaMs) override;
    /// Disposes of all actions. None of them is finished first.
    void clearQueue();

    const std::deque<std::shared_ptr<BaseAction>>& actions() const { return _actions; }
    std::uint32_t timeRemaining() const;

private:
    std::deque<std::shared_ptr<BaseAction>> _actions;
};

} // namespace brisnel
