#pragma once

#include "brisnel/login/LoginEvents.h"
#include "platform/context/Command.h"

namespace brisnel {

/// From now on, the account elsewhere opens the one that is played. Tells the player, and leads home.
class LoginSucceededCommand : public platform::Described<LoginSucceededCommand, platform::Command> {
public:
    explicit LoginSucceededCommand(const sorbel::EventOf<LoginSucceeded>& event) : _login(event.content) {}

    void execute() override;

private:
    void showSuccess();
    void reward(std::int32_t coins);
    void submitReward(std::int32_t coins);

    LoginSucceeded _login;
};

class LoginFailedCommand : public platform::Described<LoginFailedCommand, platform::Command> {
public:
    explicit LoginFailedCommand(const sorbel::EventOf<LoginFailed>& event) : _type(event->endpoint) {}

    void execute() override;

private:
    LoginEndpointType _type;
};

} // namespace brisnel
