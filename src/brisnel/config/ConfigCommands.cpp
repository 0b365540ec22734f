/*
 * Takes in the server's index of configurations and hands it to the configuration service, and
 * sorts failed answers by their status. read() keeps the parsed index in _index until
 * onSuccessHandler() moves it into the service, so read() has to come first.
 */
#include "brisnel/config/ConfigCommands.h"

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/common/model/BuildConfigModel.h"
#include "brisnel/config/ProtobufConfigService.h"
#include "platform/core/Log.h"
#include "proto/Bootstrap.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {
namespace {

using sorbel::RestAnswer;

} // namespace

void GetConfigIndexCommand::processResponse(const RestAnswer& answer) {
    // All but a 404 goes the way of the base class. A 404 is logged with the client version and
    // then handled like an internal server error.
    if (answer.status != HTTP_404_NOT_FOUND)
        return StartRequestCommand::processResponse(answer);
    platform::logError("(404) Server was unable to find content version for client {0}",
                       shared<BuildConfigModel>().clientVersionWithSnapshotRemoved());
    processHttpInternalServerError(answer);
}

void GetConfigIndexCommand::read(const RestAnswer& answer) {
    _index = readConfigIndex(answer.json);
}

void GetConfigIndexCommand::onSuccessHandler(const RestAnswer&) {
    const auto& bootstrap = shared<BrisnelConfigModel>().bootstrapConfig;
    shared<ProtobufConfigService>().initialize(bootstrap->configSettings->configBaseUrl, std::move(_index),
                                               shared<BrisnelFilePaths>().configAppDataDirectory());
    // Sent last, so that listeners find the service initialized.
    bus().dispatchEvent(sorbel::TarnelDataEvent(CONFIG_INDEX_LOADED));
}

void GetConfigurationServerCommand::onAnswer(const RestAnswer& answer) {
    // A 401 is handled here. Other answers, failures among them, go back to the sender.
    if (answer.status == HTTP_401_UNAUTHORIZED)
        processHttpUnauthorized(answer);
    else
        tellSender(answer);
}

} // namespace brisnel
