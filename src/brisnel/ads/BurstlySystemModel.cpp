/*
 * Keeps the application id and the zones that fit this device, and holds back callers until the
 * network is ready. configure() has to run before start(), which passes the id on.
 */
#include "brisnel/ads/BurstlySystemModel.h"

#include "platform/core/Log.h"

namespace brisnel {

void BurstlySystemModel::configure(const proto::BurstlyConfigs& configs, proto::BurstlyConfig::AppPlatform platform,
                                   const proto::BurstlyBootConfig& variants) {
    // If several entries match, the last one gives the application id, but emplace() keeps the
    // first id of a zone name.
    for (const proto::BurstlyConfig& config : configs.configs) {
        if (config.platform != platform || config.region != proto::BurstlyConfig::US)
            continue;
        _appId = *config.appId;
        for (const proto::ZoneMap& zone : config.zoneMap)
            _zones.emplace(*zone.name, *zone.zoneId);
    }
    using namespace BurstlyConstants;
    const std::pair<const char*, const std::string&> zones[] = {
        {PELLIMOR, *variants.pelsqZoneSetup},
        {FIRST_LOBBY_INTERSTITIAL, *variants.lobbyIntZoneSetup},
        {POST_SLOT_INTERSTITIAL, *variants.postSlotIntZoneSetup},
        {POST_BONUS_INTERSTITIAL, *variants.postBonusIntZoneSetup}};
    // With "live" for "postslot", the id of "postslot-live" is also stored under "postslot". An
    // empty variant counts as "disabled", and an unknown one is only logged.
    for (const auto& [zone, variant] : zones) {
        if (!variant.empty() && variant != "test" && variant != "live" && variant != "disabled")
            logWarn("The zone {} can't run as {}.", zone, variant);
        else if (const auto found = _zones.find(std::string(zone) + '-' + (variant.empty() ? "disabled" : variant));
                 found != _zones.end())
            _zones.emplace(zone, found->second);
    }
}

std::string BurstlySystemModel::zoneId(const std::string& zoneName) const {
    const auto found = _zones.find(zoneName);
    return found == _zones.end() ? "" : found->second;
}

void BurstlySystemModel::setReady() {
    // Set first, so that a callback which calls callOnReady() again runs at once.
    _isReady = true;
    _ready.dispatch();
}

void BurstlySystemModel::callOnReady(Callback<void()> callback) {
    if (_isReady)
        callback();
    else
        _ready.addOnce(std::move(callback));
}

} // namespace brisnel
