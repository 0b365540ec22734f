#include "brisnel/BrisnelMainContext.h"

#include "brisnel/achievements/AchievementsSetupCommand.h"
#include "brisnel/ads/AdsSetupCommand.h"
#include "brisnel/analytics/BatchedAnalytics.h"
#include "brisnel/android/AndroidBackButton.h"
#include "brisnel/collectibles/CollectiblesSetupCommand.h"
#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/cover/CoverDialog.h"
#include "brisnel/dailybonus/DailyBonusView.h"
#include "brisnel/devops/GameServerPicker.h"
#include "brisnel/init/CheckMinSpaceCommand.h"
#include "brisnel/init/PlayerCommands.h"
#include "brisnel/init/ServerAccessSetupCommand.h"
#include "brisnel/init/StartSetupCommand.h"
#include "brisnel/lobby/LobbySetupCommand.h"
#include "brisnel/login/LoginModel.h"
#include "brisnel/profiler/AutoProfiler.h"
#include "brisnel/progression/ProgressionSetupCommand.h"
#include "brisnel/quests/QuestsSetupCommand.h"
#include "brisnel/save/SaveCommands.h"
#include "brisnel/screens/dialogs/AlertDialogs.h"
#include "brisnel/screens/hud/TopHUDMediator.h"
#include "brisnel/screens/options/OptionsSetupCommand.h"
#include "brisnel/screens/options/WebDialogWrapperView.h"
#include "brisnel/screens/upsell/BonusUpsellView.h"
#include "brisnel/slots/atw/ATWPickerSetupCommand.h"
#include "brisnel/slots/bonus/BonusChangeCommands.h"
#include "brisnel/slots/freespins/FreeSpinCommands.h"
#include "brisnel/slots/gamble/GambleSetupCommand.h"
#include "brisnel/slots/machine/MachineSetupCommand.h"
#include "brisnel/slots/rainmoney/RainMoneySetupCommand.h"
#include "brisnel/slots/spin/SpinSetupCommand.h"
#include "brisnel/tournaments/TournamentsSetupCommand.h"
#include "brisnel/tutorial/MarkTutorialSeenCommand.h"
#include "brisnel/version/VersionCheck.h"
#include "brisnel/viral/OpenAppStoreCommand.h"

namespace brisnel {

void BrisnelMainContext::injectSingletons() {
    VitrelGameContext::injectSingletons();
    injector()->mapValue(std::make_shared<Options>(_options));
    injector()->mapSingleton<BuildConfigModel>();
    injector()->mapSingleton<LoginModel>();
    injector()->mapSingleton<DialogQueue>();
}

void BrisnelMainContext::startup() {
    VitrelGameContext::startup();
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
    commandMap()->execute<MachineSetupCommand>();
    commandMap()->execute<ATWPickerSetupCommand>();
    commandMap()->execute<BonusUpsellSetupCommand>();
    commandMap()->execute<RainMoneySetupCommand>();
    // Each of them has something to do about a spin, in this order.
    commandMap()->execute<TutorialSetupCommand>();
    commandMap()->execute<AchievementsSetupCommand>();
    commandMap()->execute<CollectiblesSetupCommand>();
    commandMap()->execute<TournamentsSetupCommand>();
    commandMap()->execute<QuestsSetupCommand>();
    commandMap()->execute<LobbySetupCommand>();
    commandMap()->execute<AdsSetupCommand>();
    commandMap()->execute<WebDialogSetupCommand>();
    commandMap()->execute<TopHUDSetupCommand>();
    commandMap()->execute<SetupDevOpsContext>();

    commandMap()->execute<CheckMinSpaceCommand>();
}

} // namespace brisnel
