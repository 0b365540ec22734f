/*
 * Puts the game together on top of the shell's context. First the singletons that features share
 * are mapped, then the set-up commands run in the order listed, and the check for free space comes
 * last. A new feature has to add its command to one of the two lists, and to the second if its
 * place in a spin matters.
 */
#include "brisnel/BrisnelMainContext.h"

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/driver/PlayerSettings.h"
#include "brisnel/init/InstallationCommands.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/pictures/ProfilePicLoader.h"

namespace brisnel {

// The shell's own mappings come first. The options are mapped as a copy, so a later change to the
// member wouldn't reach those who have been given them.
void BrisnelMainContext::injectSingletons() {
    VitrelGameContext::injectSingletons();
    injector()->mapValue(std::make_shared<Options>(_options));
    injector()->mapSingleton<BuildConfigModel>();
    injector()->mapSingleton<LoginModel>();
    injector()->mapSingleton<DialogQueue>();
    injector()->mapSingleton<ProfilePicLoaderCache>();
}

void BrisnelMainContext::startup() {
    VitrelGameContext::startup();
    // Whoever is shared from now on may read what an earlier installation has left.
    commandMap()->execute<FlagFirstTimeRunCommand>();
    commandMap()
        ->execute<AnalyticsSetupCommand, ServerAccessSetupCommand, PlayerSetupCommand, MapSaveCommands,
                  MapBonusModeEvents, StartSetupCommand, AlertsSetupCommand, ProfilerSetupCommand, OptionsSetupCommand,
                  CoverSetupCommand, AndroidSetupCommand, VersionSetupCommand, ViralSetupCommand, SpinSetupCommand,
                  FreeSpinSetupCommand, GambleSetupCommand, ProgressionSetupCommand, DailyBonusSetupCommand,
                  TimedBonusSetupCommand, MachineSetupCommand, ATWPickerSetupCommand, BonusUpsellSetupCommand,
                  RainMoneySetupCommand>();
    // Each of them has something to do about a spin, in this order.
    commandMap()
        ->execute<TutorialSetupCommand, LoginSetupCommand, GoogleGamesSetupCommand, FacebookSetupCommand,
                  AchievementsSetupCommand, CollectiblesSetupCommand, TournamentsSetupCommand, QuestsSetupCommand,
                  StoreSetupCommand, LobbySetupCommand, AgeGateSetupCommand, DeepLinksSetupCommand, PushSetupCommand,
                  AttributionSetupCommand, AdsSetupCommand, TopHUDSetupCommand, SetupDevOpsContext>();
    // With --drive alone the player is introduced; with --newcomer as well this is left out. It
    // waits until all features are set up.
    if (_options.isDriven && !_options.isNewcomer)
        introducePlayer();
    commandMap()->execute<CheckMinSpaceCommand>();
}

} // namespace brisnel
