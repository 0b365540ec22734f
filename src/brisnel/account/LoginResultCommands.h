#pragma once

#include "brisnel/login/LoginEvents.h"
#include "platform/context/Command.h"
#include "proto/MachineMode.h"

namespace brisnel {

/// From now on, the account elsewhere opens the one that is played. Tells the player, and leads home.
class LoginSucceededCommand : public CommandOn<LoginSucceededCommand, LoginSucceeded> {
public:
    void execute(const LoginSucceeded& login) override;

private:
    void showSuccess();
    void reward(const proto::AwardDescription& promised);
    void submitReward(const std::string& coins);

    LoginSucceeded _login;
};

class LoginFailedCommand : public CommandOn<LoginFailedCommand, LoginFailed> {
public:
    void execute(const LoginFailed& event) override;
};

} // namespace brisnel
