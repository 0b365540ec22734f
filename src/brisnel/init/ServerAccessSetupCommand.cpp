
#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/Features.h"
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
#include "brisnel/tessik/TessikIdentity.h"
#include "sorbel/ane/SorbelExtension.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

void ServerAccessSetupCommand::execute() {
    share<SorbelExtension>();
    share<BrisnelFilePaths>();
    share<DeviceIdService>();
    share<DevicePlatformService>();
    share<KillSwitchService>();

    share<NativeAlertDialogService>();
    share<DesktopAlertDialogService>();
    share<ErrorHandlingService>();

    share<OrxId>();
    share<AnonAuthSecret>();
    share<SessionTokenPersistence>();
    share<AuthPersistentExternalLoginFlags>();
    share<TessikIdentity>();
    share<AuthService>();
    share<Server>();

    share<DownloadService>();
    share<ProtobufConfigService>();
    injector().mapAlias<ConfigService, ProtobufConfigService>();

    if (BuildGlobalProperties::isRunningOnEmulator())
        on<ShowDesktopAlertDialogCommand>();
    else
        on<ShowNativeAlertDialogCommand>();
    on<OnAuthorizeCommand>();
    commandMap().execute<MapTessikCommands>();
}

} // namespace brisnel
