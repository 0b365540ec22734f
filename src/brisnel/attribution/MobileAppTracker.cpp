/*
 * Reports to MobileAppTracker through an extension. The constructor only waits for the identity;
 * start() then reads the account from a properties file, sets up the extension, reports an
 * installation or update and at last subscribes to later events. Any step that fails ends start()
 * early, and then no handler is left on the bus.
 */
#include "brisnel/attribution/MobileAppTracker.h"

#include "platform/core/Log.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace brisnel {
namespace {

/// Each store has a site of its own there, and so has each region.
std::string siteKey(bool isInAmerica, bool isKindleFire) {
    // An iPhone in America gives "mat.na.ios.site.id", a Kindle Fire elsewhere
    // "mat.row.amazon.site.id". iOS is asked first, so the Kindle flag matters only off iOS.
    const char* const store = BuildGlobalProperties::isIOS() ? "ios" : isKindleFire ? "amazon" : "google";
    return fmt::format("mat.{}.{}.site.id", isInAmerica ? "na" : "row", store);
}

} // namespace

MobileAppTracker::MobileAppTracker() {
    _bus->once<TessikIdentitySet>(bound<&MobileAppTracker::start>(this));
}

void MobileAppTracker::start() {
    FileUtils::Properties account;
    try {
        account = FileUtils::readProperties(files::applicationDirectory() / "config/mat-config.properties");
    } catch (const std::exception& error) {
        return logWarn("MobileAppTracker has no configuration: {}", error.what());
    }
    const std::string& advertiser = account["mat.advertiser.id"];
    const std::string& key = account["mat.conversion.key"];
    const std::string& site = account[siteKey(_build->isDevicePlatformRegionUS(), _platform->isKindleFire())];
    // All three values are needed. The warning names the advertiser and the site but keeps the
    // conversion key out of the log.
    if (advertiser.empty() || key.empty() || site.empty())
        return logWarn("Missing configuration for MobileAppTracker: advertiser {}, site {}", advertiser, site);
    _service = Extension::open("com.ombrix.mobileapptracker");
    if (!_service)
        return;
    _service->call("init", {advertiser, key});
    _service->call("setSiteId", {site});
    if (BuildGlobalProperties::isAndroid()) {
        _service->call("setDebugMode", {false});
        _service->call("setAllowDuplicates", {false});
    }
    // The user is set before the first report, so that the installation or update can be assigned
    // to that player.
    _service->call("setUserId", {_identity->tessikUserId()});
    trackInstallOrUpdate();
    _bus->on<GameResumed>(bound(this, [this] { _service->call("trackAction", {"open"}); }));
    _bus->on(bound<&MobileAppTracker::trackPurchase>(this));
}

// Sends one report at most. A start of a version that has run before sends none.
void MobileAppTracker::trackInstallOrUpdate() {
    if (_installation->isFreshInstall())
        _service->call("trackInstall");
    else if (_installation->isUpdate())
        _service->call("trackUpdate");
}

void MobileAppTracker::trackPurchase(const TrackPurchaseByMobileAppTracker& event) {
    const PaidPurchase& purchase = event.purchase;
    // The unit price and the revenue are equal because the quantity is 1: a purchase at 4.99 has
    // 4.99 in both. The item goes out as the only element of a JSON array.
    const nlohmann::ordered_json item = {
        {"item", purchase.productId}, {"unit_price", purchase.price}, {"revenue", purchase.price}, {"quantity", 1}};
    _service->call("trackActionWithEventItem",
                   {"purchase", nlohmann::ordered_json::array({item}).dump(), purchase.price, purchase.currency});
}

} // namespace brisnel
