#pragma once

#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

namespace platform {

class CommandMap;

/// What the application does, with the shared objects that it needs as its members.
///
/// A command that waits for something lives on as long as someone holds it: a callback that captures
/// shared_from_this(), or the event source that it told to. It doesn't keep the service that it waits for: these two
/// would hold each other for ever if the application ended first.
class BasicCommand : public Described<BasicCommand, Object> {
public:
    BasicCommand();

protected:
    CommandMap& commandMap() const { return *_commandMap; }
    Injector& injector() const;
    Bus& bus() const;

private:
    const std::shared_ptr<CommandMap> _commandMap;
};

class Command : public Described<Command, BasicCommand> {
public:
    virtual void execute() = 0;
};

/// What the application does on one event of the bus. One is made for each event:
///
///     /// Gives the player the lucky packs that a spin has won.
///     class AwardLuckyPacksCommand : public CommandOn<AwardLuckyPacksCommand, SpinEnded> {
///     public:
///         void execute(const SpinEnded& spin) override;
///     };
template <class Self, class Content>
class CommandOn : public Described<Self, BasicCommand> {
public:
    using Heard = Content;

    virtual void execute(const Content& event) = 0;
};

/// A model, a service or a mediator, which speaks on the application's bus.
class Actor : public Described<Actor, Object> {
protected:
    Bus& bus() const { return *_bus; }

private:
    Shared<Bus> _bus;
};

} // namespace platform
