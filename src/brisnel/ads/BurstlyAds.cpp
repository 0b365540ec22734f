/*
 * Creates full pages and banners on the network's side, and passes their failures on as signals. A
 * failed banner reports the same signal as one that is shown.
 */
#include "brisnel/ads/BurstlyAds.h"

#include "platform/core/Log.h"

namespace brisnel {
namespace {

void logFailure(const std::string& zoneId, std::int32_t code, const std::string& description) {
    logInfo("No advertisement for {}: {} ({})", zoneId, description, code);
}

// Pages and banners count separately, so an id is unique only together with its kind.
std::uint32_t nextInterstitialId = 1, nextBannerId = 1;

} // namespace

BurstlyInterstitialController::BurstlyInterstitialController(std::string zoneId)
    : Described("BurstlyInterstitial", nextInterstitialId++, std::move(zoneId)) {
    call("::Create", this->zoneId());
}

void BurstlyInterstitialController::didFailWithError(std::int32_t code, const std::string& description) {
    logFailure(zoneId(), code, description);
    failed.dispatch();
}

BurstlyBannerController::BurstlyBannerController(std::string zoneId, Rect box, int anchor)
    : Described("BurstlyBanner", nextBannerId++, std::move(zoneId)) {
    // The casts cut off fractions: a side of 57.9 becomes 57.
    call("::Create", this->zoneId(), static_cast<int>(box.x), static_cast<int>(box.y), static_cast<int>(box.width),
         static_cast<int>(box.height), anchor);
}

void BurstlyBannerController::didFailWithError(std::int32_t code, const std::string& description) {
    logFailure(zoneId(), code, description);
    onAttempt();
}

void BurstlyBannerController::onAttempt() {
    // Set before the signal, as a listener may ask hasAttemptedToLoadAd() at once.
    _hasAttempted = true;
    attempted.dispatch();
}

} // namespace brisnel
