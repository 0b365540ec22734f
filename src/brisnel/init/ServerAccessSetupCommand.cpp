/*
 * Registers the services for the device, errors, session, server, downloads and configuration as
 * shared objects, and then maps the commands that work with them. Which command shows alerts
 * depends on whether the program runs on an emulator. When a session is given, OnAuthorizeCommand
 * ties the pause of the game to the sending of saves and analytics, and its return to a check of
 * the session.
 */
#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/common/analytics/FlushAnalyticsCommand.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/auth/CheckSessionCommand.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/config/NewRelease.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "brisnel/deviceid/DeviceIdService.h"
#include "brisnel/download/DownloadService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/screens/dialogs/DesktopAlertDialogService.h"
#include "brisnel/screens/dialogs/NativeAlertDialogService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/core/Log.h"
#include "sorbel/ane/SorbelExtension.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

namespace brisnel {
namespace {

/// Sends the changes that wait to the server now.
class FlushSaveCommand : public Described<FlushSaveCommand, Command> {
public:
    void execute() override {
        logInfo("Flushing saves to the server.");
        Shared<SaveService>()->commitToServer();
    }
};

/// From the first session on, a pause has everything sent that waits, and a return has the session checked.
class OnAuthorizeCommand : public CommandOn<OnAuthorizeCommand, SessionGiven> {
public:
    void execute(const SessionGiven&) override {
        // Mapping a second time changes nothing.
        commandMap().map<FlushSaveCommand, GamePaused>();
        commandMap().map<FlushAnalyticsCommand, GamePaused>();
        commandMap().map<CheckSessionCommand, GameResumed>();
    }
};

} // namespace

void ServerAccessSetupCommand::execute() {
    share<SorbelExtension>();
    share<BrisnelFilePaths>();
    share<DeviceIdService>();
    share<DevicePlatformService>();
    share<KillSwitchService>();

    share<NativeAlertDialogService>();
    share<DesktopAlertDialogService>();
    share<ErrorHandlingService>();

    // The account of the player. PlayerLoader holds the server's answers against it, and sets it
    // from the progress that has come.
    share<OrxId>();
    share<AnonAuthSecret>();
    share<SessionTokenPersistence>();
    share<AuthPersistentExternalLoginFlags>();
    share<TessikIdentity>();
    share<AuthService>();
    share<Server>();

    share<DownloadService>();
    share<ProtobufConfigService>();
    // Code that asks for the general ConfigService is led to the ProtobufConfigService shared just
    // above.
    injector().mapAlias<ConfigService, ProtobufConfigService>();
    start<NewRelease>();

    // Both dialog services are shared above, but just one of the two commands is mapped here.
    if (BuildGlobalProperties::isRunningOnEmulator())
        on<ShowDesktopAlertDialogCommand>();
    else
        on<ShowNativeAlertDialogCommand>();
    on<OnAuthorizeCommand>();
    // Runs at once, unlike the commands mapped above, which wait for their events.
    commandMap().execute<MapTessikCommands>();
}

} // namespace brisnel
