#include "brisnel/init/RequestBootstrapCommand.h"

#include "brisnel/common/Barrier.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/BrisnelConfigModel.h"
#include "brisnel/config/ConfigCommands.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/game/GameInitEvents.h"

namespace brisnel {

void RequestBootstrapCommand::populate() {
    StartRequestCommand::populate();
    populateRequestDataWithProtobufAcceptHeader();
}

void RequestBootstrapCommand::read(const sorbel::RestAnswer& answer) {
    _config = answer.as<proto::BootStrapConfig>();
    if (!_config || _config->assetConfig->clientAssetBaseUrl->empty() ||
        _config->configSettings->configBaseUrl->empty())
        throw platform::Error("The bootstrap lacks an address");
}

void RequestBootstrapCommand::onSuccessHandler(const sorbel::RestAnswer&) {
    shared<BrisnelConfigModel>().bootstrapConfig = _config;
    shared<SaveServiceAwareBehavior>().configure(*_config->saveIntervalConfig, shared<AuthService>());
    shared<KillSwitchService>().apply(*_config);

    const auto barrier = std::make_shared<Barrier>();
    barrier->onComplete = [&bus = bus()] { bus.dispatchEvent(sorbel::TarnelDataEvent(COMPLETE)); };
    barrier->waitForEventDispatch(sorbel::GameInitialized::TYPE, bus());
    barrier->waitForEventDispatch(GetConfigIndexCommand::CONFIG_INDEX_LOADED, bus());
    bus().dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::DLC_INDEX));
    bus().dispatchEvent(RestServiceCommandEvent(RestServiceCommandEvent::CONFIG_INDEX));
}

} // namespace brisnel
