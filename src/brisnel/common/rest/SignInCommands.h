#pragma once

#include "brisnel/common/rest/RestServiceCommand.h"

namespace brisnel {

/// A step of signing in. The session service starts it and gets its answer; when it is refused, it tries again, soon
/// and then later and later. Without any answer the player is asked to try again.
class AuthFlowCommand : public platform::Described<AuthFlowCommand, RestServiceCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void processResponse(const sorbel::RestAnswer& answer) override;
    /// Hands a good answer on.
    virtual void accept(const sorbel::RestAnswer& answer) = 0;
    virtual void refuse(const sorbel::RestAnswer& answer);

private:
    /// Which one it belongs to.
    std::optional<int> _signIn;
};

/// Signs the device in at the account service, anonymously or with the player's Facebook account.
class OrxOAuthCommand : public platform::Described<OrxOAuthCommand, AuthFlowCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void read(const sorbel::RestAnswer& answer) override;
    void accept(const sorbel::RestAnswer& answer) override;
};

/// Signs in with the player's Google account. Its token may be too old by now, so the command gets a new one, once:
/// before it asks when the session is being refreshed, or else after a failure.
class OrxOAuthGoogleCommand : public platform::Described<OrxOAuthGoogleCommand, OrxOAuthCommand> {
public:
    using Described::Described;

    void execute() override;

protected:
    void populate() override;
    void processResponse(const sorbel::RestAnswer& answer) override;

private:
    void refreshAccessToken(const sorbel::RestAnswer& answer);

    bool _hasRefreshedAccessToken = false;
};

/// Gets a session of the game server for the account that has just signed in.
class AuthorizeCommand : public platform::Described<AuthorizeCommand, AuthFlowCommand> {
public:
    using Described::Described;

protected:
    void populate() override;
    void read(const sorbel::RestAnswer& answer) override;
    void accept(const sorbel::RestAnswer& answer) override;
    void refuse(const sorbel::RestAnswer& answer) override;

private:
    int _attempts = 0;
};

} // namespace brisnel
