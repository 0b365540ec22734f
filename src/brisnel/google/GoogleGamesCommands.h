#pragma once

#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/google/GoogleGamesService.h"
#include "brisnel/login/LoginEvents.h"

namespace brisnel {

/// Opens the games service where the device and the build have it, and makes it an account to sign in with.
class OpenGoogleGamesCommand : public platform::Described<OpenGoogleGamesCommand, platform::Command> {
public:
    void execute() override;

private:
    bool isWanted() const;

    platform::Shared<BuildConfigModel> _build;
};

/// The base of what needs the player's account there.
class GoogleGamesCommandBase : public platform::Described<GoogleGamesCommandBase, platform::Command> {
protected:
    /// Whether the player is signed in. If not, the sign-in is offered, and `Goal` is told after it.
    template <class Goal>
    bool isSignedInFor();

    platform::Shared<GoogleGamesService> _games;
};

class ShowAchievementsCommand : public platform::Described<ShowAchievementsCommand, GoogleGamesCommandBase> {
public:
    void execute() override;
};

class OpenQuestUICommand : public platform::Described<OpenQuestUICommand, GoogleGamesCommandBase> {
public:
    void execute() override;
};

} // namespace brisnel
