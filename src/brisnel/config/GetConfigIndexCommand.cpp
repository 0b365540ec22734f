/*
 * Gets the index of configurations, hands it to the configuration service and announces it.
 * execute() asks the server; an index goes to apply(), a refusal to checkVersion(), which asks
 * whether the server still takes this version. From there offerUpdate() or tryAgain() leads back
 * to execute(). The callbacks share ownership of the command, so it lives as long as one of them
 * is kept.
 */
#include "brisnel/config/GetConfigIndexCommand.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/rest/GetVersion.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "brisnel/error/ErrorHandlingService.h"
#include "platform/core/Log.h"
#include "proto/Bootstrap.h"

namespace brisnel {

void GetConfigIndexCommand::execute() {
    const auto self = sharedFrom(this);
    server().ask(
        GetConfigIndex{}, [self](const ConfigIndex& index) { self->apply(index); }, [self] { self->checkVersion(); });
}

void GetConfigIndexCommand::checkVersion() {
    // A 404 is the one status that GetConfigIndex declares as its refusal, hence the fixed number
    // in the text.
    logError("(404) Server was unable to find content version for client {0}",
             injector().get<BuildConfigModel>()->clientVersionWithSnapshotRemoved());
    const auto self = sharedFrom(this);
    server().ask(
        GetVersion{}, [self] { self->tryAgain(); },
        [self](const RestAnswer& refusal) {
            // Only a 410 says that this version is gone for good. With any other refusal, as with
            // a success, an update isn't called for and the index is asked for again.
            if (refusal.status == HTTP_410_GONE)
                self->offerUpdate();
            else
                self->tryAgain();
        });
}

void GetConfigIndexCommand::offerUpdate() {
    // There is no configuration that knows the stores.
    const auto texts = injector().get<TextLocalizer>();
    const auto update = [self = sharedFrom(this), page = texts->getText("base_alert_update_page")] {
        // Asked before the page opens outside the game, so the start goes on by itself. If the
        // server still refuses this version, the alert comes again.
        self->execute();
        self->bus().tell(ShowWebPage{.url = page, .isOutside = true});
    };
    bus().tell(ShowNativeAlert{{.title = texts->getText("base_alert_update_title"),
                                .message = texts->getText("base_alert_update_message"),
                                .buttonLabel = texts->getText("base_alert_update_action"),
                                .buttonHandler = update}});
}

void GetConfigIndexCommand::tryAgain() {
    // The same _index stands for each attempt, so apply() can withdraw what was reported under it.
    injector().get<ErrorHandlingService>()->tryAgain(_index, ErrorHandlingService::Cause::server,
                                                     "The server has no configurations",
                                                     [self = sharedFrom(this)] { self->execute(); });
}

void GetConfigIndexCommand::apply(const ConfigIndex& index) {
    injector().get<ErrorHandlingService>()->withdraw(*_index);
    const auto& bootstrap = injector().get<BrisnelConfigModel>()->bootstrapConfig;
    injector().get<ProtobufConfigService>()->initialize(bootstrap->configSettings->configBaseUrl, index,
                                                        injector().get<BrisnelFilePaths>()->configAppDataDirectory());
    // Sent last, since listeners may ask for configurations at once and the service needs its
    // index for that.
    bus().tell(ConfigIndexLoaded{});
}

} // namespace brisnel
