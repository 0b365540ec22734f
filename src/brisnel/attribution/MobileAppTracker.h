#pragma once

#include "brisnel/appinstall/ApplicationInstallOrUpdateChecker.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/platform/DevicePlatformService.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/Bus.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Tells MobileAppTracker of installations and updates, of each return to the game, and of purchases.
class MobileAppTracker : public Described<MobileAppTracker, Object> {
public:
    MobileAppTracker();

private:
    void start();
    void trackInstallOrUpdate();
    void trackPurchase(const TrackPurchaseByMobileAppTracker& event);

    std::shared_ptr<Extension> _service;
    Shared<Bus> _bus;
    Shared<TessikIdentity> _identity;
    Shared<BuildConfigModel> _build;
    Shared<DevicePlatformService> _platform;
    Shared<ApplicationInstallOrUpdateChecker> _installation;
};

} // namespace brisnel
