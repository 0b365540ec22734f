#include "brisnel/init/ServerAccessSetupCommand.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/download/DownloadService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/init/OnAuthorizeCommand.h"
#include "brisnel/screens/dialogs/DesktopAlertDialogService.h"
#include "brisnel/screens/dialogs/NativeAlertDialogService.h"
#include "brisnel/tessik/MapTessikCommands.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/CommandMap.h"
#include "sorbel/ane/SorbelExtension.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

void ServerAccessSetupCommand::execute() {
    shareServices();
    if (sorbel::BuildGlobalProperties::isRunningOnEmulator())
        commandMap().map<ShowDesktopAlertDialogCommand>();
    else
        commandMap().map<ShowNativeAlertDialogCommand>();
    commandMap().map<OnAuthorizeCommand>();
    commandMap().execute<MapTessikCommands>();
}

void ServerAccessSetupCommand::shareServices() {
    platform::Injector& shared = injector();
    shared.mapSingleton<sorbel::SorbelExtension>();
    shared.mapSingleton<BrisnelFilePaths>();
    shared.mapSingleton<DeviceIdService>();
    shared.mapSingleton<DevicePlatformService>();
    shared.mapSingleton<KillSwitchService>();

    shared.mapSingleton<NativeAlertDialogService>();
    shared.mapSingleton<DesktopAlertDialogService>();
    shared.mapSingleton<ErrorHandlingService>();

    shared.mapSingleton<OrxId>();
    shared.mapSingleton<AnonAuthSecret>();
    shared.mapSingleton<SessionTokenPersistence>();
    shared.mapSingleton<AuthPersistentExternalLoginFlags>();
    shared.mapSingleton<TessikIdentity>();
    shared.mapSingleton<AuthService>();
    shared.mapSingleton<Server>();

    shared.mapSingleton<DownloadService>();
    shared.mapSingleton<ProtobufConfigService>();
    shared.mapAlias<ConfigService, ProtobufConfigService>();
}

} // namespace brisnel
