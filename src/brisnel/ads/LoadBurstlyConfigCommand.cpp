/*
 * Waits for the advertisement configuration, picks the part for this device, and then starts the
 * network and the rewards. If any step fails, it is logged and the rewards aren't started.
 */
#include "brisnel/ads/LoadBurstlyConfigCommand.h"

#include "brisnel/config/ConfigService.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {

void LoadBurstlyConfigCommand::execute() {
    // This one would keep the service that it waits for.
    const auto goOn = [](auto configs) {
        Injector::current().make<LoadBurstlyConfigCommand>()->onConfigured(*configs);
    };
    // Off a device nothing is requested, so the model gets no zones.
    if (BuildGlobalProperties::isOnDevice())
        Shared<ConfigService>()->awaitConfig<proto::BurstlyConfigs>("burstly_config", goOn);
}

proto::BurstlyConfig::AppPlatform LoadBurstlyConfigCommand::detectPlatform() const {
    using proto::BurstlyConfig;
    if (BuildGlobalProperties::isIOS())
        return BurstlyConfig::IOS;
    return _device->isKindleFire() ? BurstlyConfig::AMAZON : BurstlyConfig::ANDROID;
}

void LoadBurstlyConfigCommand::onConfigured(const proto::BurstlyConfigs& configs) {
    // Stands in when the server sends no variants, and is static because it is only read.
    static const proto::BurstlyBootConfig disabled;
    const auto& bootstrap = _catalogue->bootstrapConfig;
    _system->configure(configs, detectPlatform(),
                       bootstrap && bootstrap->burstlyBootConfig.has() ? *bootstrap->burstlyBootConfig : disabled);
    // The id stays empty when no entry fits the platform and region.
    if (_system->appId().empty())
        return logError("There is no application id for the advertisements of this device.");
    // Burstly::init() throws when the extension can't be opened, and that mustn't stop the game.
    try {
        _system->start();
    } catch (const Error& error) {
        return logError("{}", error.what());
    }
    _rewards->start();
}

} // namespace brisnel
