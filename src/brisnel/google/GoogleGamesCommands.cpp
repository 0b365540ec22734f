#include "brisnel/google/GoogleGamesCommands.h"

#include "brisnel/common/events/BrisnelDialogEvent.h"
#include "platform/core/Log.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"

using sorbel::BuildGlobalProperties;

namespace brisnel {
namespace {

/// Devices of enterprises have no games service.
bool isEnterprise() {
    return platform::Device::current().applicationId.find("-ent") != std::string::npos;
}

} // namespace

bool OpenGoogleGamesCommand::isWanted() const {
    if (BuildGlobalProperties::isRunningOnEmulator())
        return true;
    if (BuildGlobalProperties::isAndroid())
        return _build->hasGoogleGamesAppId();
    return BuildGlobalProperties::isIOS() && !isEnterprise() && _build->hasGoogleGamesOAuthId();
}

void OpenGoogleGamesCommand::execute() {
    if (!isWanted())
        return;
    const auto games = platform::create<sorbel::SorbelGoogleGames>();
    if (!games->isInstalled() && !BuildGlobalProperties::isRunningOnEmulator()) {
        platform::logWarn("This device has no games service");
        return;
    }
    const auto service = injector().get<GoogleGamesService>();
    service->setup(games);
    injector().get<LoginModel>()->addEndpoint(LoginEndpointType::GOOGLE, service);
}

bool GoogleGamesCommandBase::isSupported() {
    if (!injector().get<LoginModel>()->endpoint(LoginEndpointType::GOOGLE))
        return false;
    if (!BuildGlobalProperties::isIOS5())
        return true;
    bus().dispatchEvent(BrisnelDialogEvent(
        BrisnelDialogEvent::IN_GAME_ALERT,
        {.title = "google_ios5_error_title", .message = "google_ios5_error_message", .buttonLabel = "label_ok"}));
    return false;
}

bool GoogleGamesCommandBase::isSignedIn() {
    if (!isSupported())
        return false;
    if (!_games->isLoggedIn())
        bus().dispatchEvent(sorbel::EventOf(OfferLogin{LoginEndpointType::GOOGLE}));
    return _games->isLoggedIn();
}

void GoogleGamesLogInCommand::execute() {
    if (_endpoint == LoginEndpointType::GOOGLE && isSupported())
        _games->logIn();
}

void ShowAchievementsCommand::execute() {
    if (isSignedIn())
        _games->showAchievements();
}

void OpenQuestUICommand::execute() {
    if (platform::Shared<KillSwitchService>()->questsEnabled && isSignedIn())
        _games->showQuests();
}

} // namespace brisnel
