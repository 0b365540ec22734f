#pragma once

#include <cstdint>

namespace sorbel {

/// Hears every frame, with the milliseconds that the game's time moved on: 10 to 1000.
class ITickHandler {
public:
    virtual ~ITickHandler() = default;
    virtual void onTick(std::uint32_t deltaMs) = 0;
};

/// A view that can be left out of the frame tick, with all below it, or an element that wants its view's ticks.
class ITickable {
public:
    virtual ~ITickable() = default;
    virtual bool isTickable() const = 0;
    virtual void setTickable(bool isTickable) = 0;
};

class IPauseHandler {
public:
    virtual ~IPauseHandler() = default;
    virtual bool isPaused() const = 0;
    virtual void setPaused(bool isPaused) = 0;
};

/// A command that code makes and runs itself, outside the context's map of events to commands.
class ICommand {
public:
    virtual ~ICommand() = default;
    virtual void execute() = 0;
};

/// Gives up what it holds when its owner is done with it. A second call does nothing.
class IDisposable {
public:
    virtual ~IDisposable() = default;
    virtual void dispose() = 0;
    virtual bool isDisposed() const = 0;
};

} // namespace sorbel
