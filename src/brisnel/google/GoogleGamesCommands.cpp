/*
 * Sets up the games service as a login endpoint where platform and build allow it, and opens its
 * screens for a signed-in player. OpenGoogleGamesCommand has to run first: without the endpoint
 * that it adds, the other two commands do nothing.
 */
#include "brisnel/google/GoogleGamesCommands.h"

#include "brisnel/common/events/AchievementEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "platform/core/Log.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

bool OpenGoogleGamesCommand::isWanted() const {
    if (BuildGlobalProperties::isRunningOnEmulator())
        return true;
    if (BuildGlobalProperties::isAndroid())
        return _build->hasGoogleGamesAppId();
    return BuildGlobalProperties::isIOS() && !_build->isForEnterprise() && _build->hasGoogleGamesOAuthId();
}

void OpenGoogleGamesCommand::execute() {
    if (!isWanted())
        return;
    const auto games = create<SorbelGoogleGames>();
    if (!games->isInstalled() && !BuildGlobalProperties::isRunningOnEmulator()) {
        logWarn("This device has no games service");
        return;
    }
    const auto service = injector().get<GoogleGamesService>();
    // The service gets its games before the login model learns of it, because init() calls them
    // straight away.
    service->setup(games);
    injector().get<LoginModel>()->addEndpoint(LoginEndpointType::GOOGLE, service);
}

// Without an endpoint the result is false and no sign-in is offered. The same goes for an unfit
// device, which checkDevice() reports to the player itself.
template <class Goal>
bool GoogleGamesCommandBase::isSignedInFor(const char* reason) {
    if (!injector().get<LoginModel>()->endpoint(LoginEndpointType::GOOGLE) || !_games->checkDevice())
        return false;
    if (!_games->isLoggedIn())
        bus().tell(OfferLogin{LoginEndpointType::GOOGLE, [&bus = bus()] { bus.tell(Goal{}); }, reason});
    return _games->isLoggedIn();
}

void ShowAchievementsCommand::execute() {
    if (isSignedInFor<ShowAchievements>("login_start_achievements"))
        _games->showAchievements();
}

void OpenQuestUICommand::execute() {
    if (Shared<KillSwitchService>()->questsEnabled && isSignedInFor<OpenQuests>("login_start_quests"))
        _games->showQuests();
}

} // namespace brisnel
