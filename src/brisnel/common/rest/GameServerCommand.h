#pragma once

#include "brisnel/common/rest/RestServiceCommand.h"

#include <deque>

namespace brisnel {

/// The requests that wait for a session, in their order.
class GameServerCommandQueue : public platform::Described<GameServerCommandQueue, platform::Object> {
public:
    void queue(std::shared_ptr<platform::Command> command) { _commands.push_back(std::move(command)); }
    void insert(std::shared_ptr<platform::Command> command) { _commands.push_front(std::move(command)); }
    /// Runs those that wait now. One that has to wait again goes to the end.
    void run();

private:
    std::deque<std::shared_ptr<platform::Command>> _commands;
};

/// A request that needs a session of the game server. It waits until there is one; when the server doesn't know the
/// session any more, it signs in anew and asks again.
class GameServerCommand : public platform::Described<GameServerCommand, RestServiceCommand> {
public:
    using Described::Described;

    void execute() override;

protected:
    void populate() override;
    void processHttpUnauthorized(const sorbel::RestAnswer& answer) override;

    /// There is no session yet.
    virtual void queueGameServerCommand();
    /// There is a new session.
    virtual void redispatchSourceEvent();
    /// There won't be one soon.
    virtual void onReauthenticationFailed();
};

/// A request that nobody misses: its failure is only logged.
class NonCriticalGameServerCommand : public platform::Described<NonCriticalGameServerCommand, GameServerCommand> {
public:
    using Described::Described;

protected:
    void processHttpInternalServerError(const sorbel::RestAnswer& answer) override;
    void processNetworkError(const sorbel::RestAnswer& answer) override;
};

/// Asks whether the account is still played on this device, and tells the player when it isn't.
class SessionGameServerCommand : public platform::Described<SessionGameServerCommand, GameServerCommand> {
public:
    using Described::Described;

    void execute() override;

protected:
    void onSuccessHandler(const sorbel::RestAnswer& answer) override;
    void processHttpConflict(const sorbel::RestAnswer& answer) override;
};

/// Has the session checked whenever the game comes back to the foreground.
class CheckSessionCommand : public platform::Described<CheckSessionCommand, platform::Command> {
public:
    void execute() override { bus().dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::SESSION)); }
};

} // namespace brisnel
