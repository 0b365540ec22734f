#include "brisnel/BrisnelMainContext.h"

#include "brisnel/account/LoginSetupCommand.h"
#include "brisnel/achievements/AchievementsSetupCommand.h"
#include "brisnel/ads/AdsSetupCommand.h"
#include "brisnel/agegate/AgeGateSetupCommand.h"
#include "brisnel/analytics/AnalyticsSetupCommand.h"
#include "brisnel/android/AndroidSetupCommand.h"
#include "brisnel/attribution/AttributionSetupCommand.h"
#include "brisnel/collectibles/CollectiblesSetupCommand.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/cover/CoverSetupCommand.h"
#include "brisnel/dailybonus/DailyBonusSetupCommand.h"
#include "brisnel/deeplinks/DeepLinksSetupCommand.h"
#include "brisnel/devops/SetupDevOpsContext.h"
#include "brisnel/driver/IntroducePlayerCommand.h"
#include "brisnel/facebook/FacebookSetupCommand.h"
#include "brisnel/google/GoogleGamesSetupCommand.h"
#include "brisnel/init/CheckMinSpaceCommand.h"
#include "brisnel/init/FlagFirstTimeRunCommand.h"
#include "brisnel/init/PlayerSetupCommand.h"
#include "brisnel/init/ServerAccessSetupCommand.h"
#include "brisnel/init/StartSetupCommand.h"
#include "brisnel/lobby/LobbySetupCommand.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/pictures/ProfilePicLoader.h"
#include "brisnel/profiler/ProfilerSetupCommand.h"
#include "brisnel/progression/ProgressionSetupCommand.h"
#include "brisnel/push/PushSetupCommand.h"
#include "brisnel/quests/QuestsSetupCommand.h"
#include "brisnel/save/MapSaveCommands.h"
#include "brisnel/screens/dialogs/AlertsSetupCommand.h"
#include "brisnel/screens/hud/TopHUDSetupCommand.h"
#include "brisnel/screens/options/OptionsSetupCommand.h"
#include "brisnel/screens/upsell/BonusUpsellSetupCommand.h"
#include "brisnel/slots/atw/ATWPickerSetupCommand.h"
#include "brisnel/slots/bonus/MapBonusModeEvents.h"
#include "brisnel/slots/freespins/FreeSpinSetupCommand.h"
#include "brisnel/slots/gamble/GambleSetupCommand.h"
#include "brisnel/slots/machine/MachineSetupCommand.h"
#include "brisnel/slots/rainmoney/RainMoneySetupCommand.h"
#include "brisnel/slots/spin/SpinSetupCommand.h"
#include "brisnel/store/StoreSetupCommand.h"
#include "brisnel/timedbonus/TimedBonusSetupCommand.h"
#include "brisnel/tournaments/TournamentsSetupCommand.h"
#include "brisnel/tutorial/TutorialSetupCommand.h"
#include "brisnel/version/VersionSetupCommand.h"
#include "brisnel/viral/ViralSetupCommand.h"

namespace brisnel {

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
    commandMap()->execute<AnalyticsSetupCommand>();
    commandMap()->execute<ServerAccessSetupCommand>();
    commandMap()->execute<PlayerSetupCommand>();
    commandMap()->execute<MapSaveCommands>();
    commandMap()->execute<MapBonusModeEvents>();
    commandMap()->execute<StartSetupCommand>();
    commandMap()->execute<AlertsSetupCommand>();
    commandMap()->execute<ProfilerSetupCommand>();
    commandMap()->execute<OptionsSetupCommand>();
    commandMap()->execute<CoverSetupCommand>();
    commandMap()->execute<AndroidSetupCommand>();
    commandMap()->execute<VersionSetupCommand>();
    commandMap()->execute<ViralSetupCommand>();
    commandMap()->execute<SpinSetupCommand>();
    commandMap()->execute<FreeSpinSetupCommand>();
    commandMap()->execute<GambleSetupCommand>();
    commandMap()->execute<ProgressionSetupCommand>();
    commandMap()->execute<DailyBonusSetupCommand>();
    commandMap()->execute<TimedBonusSetupCommand>();
    commandMap()->execute<MachineSetupCommand>();
    commandMap()->execute<ATWPickerSetupCommand>();
    commandMap()->execute<BonusUpsellSetupCommand>();
    commandMap()->execute<RainMoneySetupCommand>();
    // Each of them has something to do about a spin, in this order.
    commandMap()->execute<TutorialSetupCommand>();
    commandMap()->execute<LoginSetupCommand>();
    commandMap()->execute<GoogleGamesSetupCommand>();
    commandMap()->execute<FacebookSetupCommand>();
    commandMap()->execute<AchievementsSetupCommand>();
    commandMap()->execute<CollectiblesSetupCommand>();
    commandMap()->execute<TournamentsSetupCommand>();
    commandMap()->execute<QuestsSetupCommand>();
    commandMap()->execute<StoreSetupCommand>();
    commandMap()->execute<LobbySetupCommand>();
    commandMap()->execute<AgeGateSetupCommand>();
    commandMap()->execute<DeepLinksSetupCommand>();
    commandMap()->execute<PushSetupCommand>();
    commandMap()->execute<AttributionSetupCommand>();
    commandMap()->execute<AdsSetupCommand>();
    commandMap()->execute<TopHUDSetupCommand>();
    commandMap()->execute<SetupDevOpsContext>();
    if (_options.isDriven && !_options.isNewcomer)
        commandMap()->execute<IntroducePlayerCommand>();

    commandMap()->execute<CheckMinSpaceCommand>();
}

} // namespace brisnel
