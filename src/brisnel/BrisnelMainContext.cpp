#include "brisnel/BrisnelMainContext.h"

#include "brisnel/analytics/BatchedAnalytics.h"
#include "brisnel/android/AndroidBackButton.h"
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
#include "brisnel/tutorial/MarkTutorialSeenCommand.h"
#include "brisnel/version/VersionCheck.h"
#include "brisnel/viral/OpenAppStoreCommand.h"

namespace brisnel {

void BrisnelMainContext::injectSingletons() {
    VitrelGameContext::injectSingletons();
    injector()->mapValue(std::make_shared<Options>(_options));
    injector()->mapSingleton<BuildConfigModel>();
    injector()->mapSingleton<LoginModel>();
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
    commandMap()->execute<LobbySetupCommand>();
    commandMap()->execute<WebDialogSetupCommand>();
    commandMap()->execute<TopHUDSetupCommand>();
    commandMap()->execute<TutorialSetupCommand>();
    commandMap()->execute<SetupDevOpsContext>();

    commandMap()->execute<CheckMinSpaceCommand>();
}

} // namespace brisnel
