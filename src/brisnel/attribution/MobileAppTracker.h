#pragma once

#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/Bus.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Tells MobileAppTracker of installations and updates, of each return to the game, and of purchases.
class MobileAppTracker : public platform::Described<MobileAppTracker, platform::Object> {
public:
    MobileAppTracker();

private:
    void start();
    void trackInstallOrUpdate();
    void trackPurchase(const TrackPurchaseByMobileAppTracker& event);

    std::shared_ptr<platform::Extension> _service;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<TessikIdentity> _identity;
    platform::Shared<BuildConfigModel> _build;
    platform::Shared<DevicePlatformService> _platform;
    platform::Shared<ApplicationInstallOrUpdateChecker> _installation;
};

} // namespace brisnel
