#include "brisnel/Options.h"
#include "brisnel/analytics/BatchedAnalytics.h"
#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/google/GoogleGamesCommands.h"
#include "brisnel/init/InstallationCommands.h"
#include "brisnel/init/LoadingCommands.h"
#include "brisnel/init/PlayerLoader.h"
#include "brisnel/init/ScreenCommands.h"
#include "brisnel/init/ServerCommands.h"
#include "brisnel/init/StartWatch.h"
#include "brisnel/profiler/AutoProfiler.h"
#include "brisnel/ui/NavigationButton.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/ScreenNavigationCommands.h"

namespace brisnel {

void StartSetupCommand::execute() {
    constexpr auto once = CommandMap::Lasting::once;
    CommandMap& commands = commandMap();

    // There is room on the disk: what build is it, and where are its servers?
    commands.map<LoadBuildConfigCommand, SpaceChecked>(once);
    commands.map<OpenGoogleGamesCommand, BuildConfigLoaded>(once);
    commands.map<HandleBrisnelPropertiesLoadedCommand, BuildConfigLoaded>(once);
    commands.map<InitAnalyticsCommand, BuildConfigLoaded>(once);
    commands.map<ApplicationInstallCheckCommand, BuildConfigLoaded>(once);
    share<ApplicationInstallOrUpdateChecker>();
    share<StartWatch>();
    bus().once<BuildConfigLoaded>([&shared = injector()] { shared.get<StartWatch>()->begin(); });
    // Otherwise a developer chooses them first.
    if (injector().get<Options>()->serverList.empty())
        commands.map<LoadRestServiceConfigCommand, FindServers>();

    // The server has answered. Side by side come the assets, with fonts and texts, and the configurations.
    commands.map<AutoProfilerInitCommand, BootstrapLoaded>(once);
    commands.map<ReloadTextsCommand, TextsFailed>();
    commands.map<BrisnelStartupCommand, GameInitialized>(once);
    commands.map<ShowLoadingScreenCommand, GameInitialized>(once);
    mediate<LoadingScreenContentView, LoadingScreenContentMediator>();
    commands.map<InitBrisnelConfigCommand, ConfigIndexLoaded>(once);

    // Both are there, and so the sign-in has begun: who plays?
    start<PlayerLoader>();

    // The player is there, and so is the sound. Which screens are there to go to?
    commands.map<LoadNavigationConfigCommand, LoadNavigation>(once);
    commands.map<GoHomeCommand, StartEnded>(once);
    addLayoutWord<NavigationButton>("NavigationButtonComponent");
    // Whatever keeps the screen on begins anew.
    bus().on<GamePaused>([] { DisplayGlobalContext::screenManager().stage().setKeptAwake(false); });
    on<TellOfFailedScreenCommand>();
}

} // namespace brisnel
