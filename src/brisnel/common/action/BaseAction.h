#pragma once

#include "platform/core/Class.h"
#include "sorbel/core/Contracts.h"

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

} // namespace brisnel
