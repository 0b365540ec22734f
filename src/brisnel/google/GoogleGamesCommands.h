#pragma once

#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/google/GoogleGamesService.h"
#include "brisnel/login/LoginEvents.h"

namespace brisnel {

/// Opens the games service where the device and the build have it, and makes it an account to sign in with.
class OpenGoogleGamesCommand : public Described<OpenGoogleGamesCommand, Command> {
public:
    void execute() override;

private:
    bool isWanted() const;

    Shared<BuildConfigModel> _build;
};

/// The base of what needs the player's account there.
class GoogleGamesCommandBase : public Described<GoogleGamesCommandBase, Command> {
protected:
    /// Whether the player is signed in. If not, the sign-in is offered, and `Goal` is told after it.
    template <class Goal>
    bool isSignedInFor(const char* reason);

    Shared<GoogleGamesService> _games;
};

class ShowAchievementsCommand : public Described<ShowAchievementsCommand, GoogleGamesCommandBase> {
public:
    void execute() override;
};

class OpenQuestUICommand : public Described<OpenQuestUICommand, GoogleGamesCommandBase> {
public:
    void execute() override;
};

} // namespace brisnel
