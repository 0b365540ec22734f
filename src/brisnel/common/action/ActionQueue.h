#pragma once

#include "platform/core/Class.h"
#include "sorbel/core/Contracts.h"

#include <algorithm>
#include <deque>
#include <memory>

namespace brisnel {

class ActionQueue;

/// A step of a presentation, which takes its time in an ActionQueue.
class BaseAction : public Described<BaseAction, Object, ITickHandler, IDisposable> {
public:
    explicit BaseAction(std::uint32_t durationMs = 0) : _duration(durationMs) {}

    /// Runs once, when those before it have ended. It may add to the queue, or clear it.
    virtual void start() {}
    void onTick(std::uint32_t deltaMs) override;
    /// Has the next tick end it.
    virtual void forceFinish() { _elapsed = _duration; }
    /// True from the tick on that ends it. Each takes one tick at least.
    virtual bool isDone() const;

    std::uint32_t duration() const { return _duration; }
    void setDuration(std::uint32_t ms) { _duration = ms; }
    double fractionDone() const { return _fractionDone; }
    std::uint32_t timeRemaining() const;
    /// How much longer than it should it has taken.
    std::uint32_t overtime() const { return _elapsed - std::min(_elapsed, _duration); }

    /// None before it is in a queue, and afterwards.
    ActionQueue* queue() const { return _queue; }

    void dispose() override;
    bool isDisposed() const override { return _isDisposed; }

private:
    friend class ActionQueue;

    std::uint32_t _duration;
    std::uint32_t _elapsed = 0;
    double _fractionDone = 0;
    ActionQueue* _queue = nullptr;
    bool _isDisposed = false;
};

/// Runs actions one after another. Whoever owns it ticks it.
class ActionQueue : public ITickHandler {
public:
    /// Starts the action now if nothing else is in the queue. One that is in it already stays where it is.
    void enqueue(std::shared_ptr<BaseAction> action);
    /// Moves the first action on. When that has ended, the next one starts, and gets the next tick, with what was left
    /// of this one. So all of them take as long with few frames as with many.
    void onTick(std::uint32_t deltaMs) override;
    /// Disposes of all actions. None of them is finished first.
    void clearQueue();

    const std::deque<std::shared_ptr<BaseAction>>& actions() const { return _actions; }
    std::uint32_t timeRemaining() const;

private:
    std::deque<std::shared_ptr<BaseAction>> _actions;
    std::uint32_t _leftMs = 0;
};

} // namespace brisnel
