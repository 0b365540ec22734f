#pragma once

#include "brisnel/common/PlayerAdmission.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

#include <functional>

namespace brisnel {

/// Follows links such as quandrelslots://game/store?tab=1, which start the game or bring it back. What they open waits
/// until the player has been in the lobby and may play; of several links, the last counts.
class DeepLinkService : public Described<DeepLinkService, Object> {
public:
    DeepLinkService();

private:
    void follow(const std::string& link);
    void act();

    std::function<void()> _action;
    bool _isEnabled = false;
    Shared<Bus> _bus;
    Shared<AnalyticsService> _analytics;
    Shared<PlayerAdmission> _admission;
};

} // namespace brisnel
