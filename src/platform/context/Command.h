#pragma once

#include "platform/context/Injector.h"
#include "platform/core/EventDispatcher.h"

namespace platform {

class CommandMap;

/// What the application does on an event. One is made for each event, with the event and shared objects as it asks for
/// them in its constructor.
///
/// A command that waits for something lives on as long as someone holds it: a callback that captures
/// shared_from_this(), or the event source that it told to. It doesn't keep the service that it waits for: these two
/// would hold each other for ever if the application ended first.
class Command : public Described<Command, Object> {
public:
    virtual void execute() = 0;

    static void describe(Description<Command>& command);

protected:
    CommandMap& commandMap() const { return *_commandMap; }
    Injector& injector() const;
    EventDispatcher& bus() const;

private:
    std::shared_ptr<CommandMap> _commandMap;
};

/// A model or service that speaks on the application's bus.
class Actor : public Described<Actor, Object> {
public:
    static void describe(Description<Actor>& actor) { actor.inject<&Actor::_bus>(); }

protected:
    EventDispatcher& bus() const { return *_bus; }

private:
    std::shared_ptr<EventDispatcher> _bus;
};

} // namespace platform
