/*
 * Spoils downloads at random while it is enabled: a config entry gets a wrong ending on its URL,
 * and an asset pack is exchanged for one with an address that nothing answers. The real pack waits
 * in _replaced under its name.
 */
#include "brisnel/devops/ChaosMonkeyService.h"

#include "platform/core/Log.h"
#include "platform/runtime/Random.h"

namespace brisnel {
namespace {

/// Nothing listens at this port.
constexpr const char* unreachableUrl = "http://127.0.0.1:9/";

} // namespace

void ChaosMonkeyService::setEnabled(bool isEnabled) {
    _isEnabled = isEnabled;
    if (_isEnabled)
        logDebug("Watch out! Chaos Monkey has been unleased!");
}

bool ChaosMonkeyService::isFaultDue() const {
    return _isEnabled && Random::next() < faultProbability;
}

ConfigEntryIndex ChaosMonkeyService::goBananas(ConfigEntryIndex entry) const {
    if (entry.cdnUrl && isFaultDue()) {
        logDebug("Chaos Monkey going bananas!!!!!");
        *entry.cdnUrl += ".bananas";
    }
    return entry;
}

std::shared_ptr<FileAssetPack> ChaosMonkeyService::stickFingerInLightSocket(std::shared_ptr<FileAssetPack> pack) {
    // Taken out before the roll, so the real pack comes back even if the service has been disabled
    // since.
    if (const auto original = _replaced.extract(pack->name())) {
        pack = original.mapped();
        logDebug("Restored to original pak file {}, full name: {}", pack->name(), pack->fullName());
    }
    if (pack->status() != AssetPackStatus::remote || !isFaultDue())
        return pack;
    logDebug("Chaos Monkey just stick his finger in the light socket!!!!!");
    logDebug("file name is: {}", pack->fullName());
    _replaced[pack->name()] = pack;
    return create<FileAssetPack>(_paths->assetsDlcDirectory() / (pack->fullName() + ".2"), unreachableUrl, pack->crc(),
                                 pack->size());
}

} // namespace brisnel
