#include "brisnel/init/ServerAccessSetupCommand.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/common/rest/GameServerCommand.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/common/rest/SignInCommands.h"
#include "brisnel/config/ConfigCommands.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/download/DownloadService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/init/OnAuthorizeCommand.h"
#include "brisnel/screens/dialogs/DesktopAlertDialogService.h"
#include "brisnel/screens/dialogs/NativeAlertDialogService.h"
#include "brisnel/session/SessionConflictHandler.h"
#include "brisnel/tessik/MapTessikCommands.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/CommandMap.h"
#include "sorbel/ane/SorbelExtension.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

using Request = RestServiceCommandEvent;

void ServerAccessSetupCommand::execute() {
    shareServices();
    mapRequests();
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
    shared.mapSingleton<SessionConflictHandler>();

    shared.mapSingleton<OrxId>();
    shared.mapSingleton<AnonAuthSecret>();
    shared.mapSingleton<SessionTokenPersistence>();
    shared.mapSingleton<AuthPersistentExternalLoginFlags>();
    shared.mapSingleton<TessikIdentity>();
    shared.mapSingleton<AuthService>();
    shared.mapSingleton<GameServerCommandQueue>();

    shared.mapSingleton<DownloadService>();
    shared.mapSingleton<ProtobufConfigService>();
    shared.mapAlias<ConfigService, ProtobufConfigService>();
}

void ServerAccessSetupCommand::mapRequests() {
    platform::CommandMap& commands = commandMap();
    if (sorbel::BuildGlobalProperties::isRunningOnEmulator())
        commands.map<ShowDesktopAlertDialogCommand>();
    else
        commands.map<ShowNativeAlertDialogCommand>();

    commands.map<GetConfigurationServerCommand, Request>(Request::GET_CONFIGURATION);

    commands.map<BeginAuthCommand>();
    commands.map<OrxOAuthCommand, Request>(Request::ORX_OAUTH);
    commands.map<OrxOAuthCommand, Request>(Request::ORX_OAUTH_FACEBOOK);
    commands.map<OrxOAuthGoogleCommand, Request>(Request::ORX_OAUTH_GOOGLE);
    commands.map<AuthorizeCommand, Request>(Request::AUTHORIZE);
    commands.map<OnAuthorizeCommand>(RestEvents::AUTHORIZE_SUCCESS);
    commands.map<SessionGameServerCommand, Request>(Request::SESSION);
}

} // namespace brisnel
