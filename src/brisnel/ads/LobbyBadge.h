#pragma once

#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/ads/OfferRewards.h"
#include "brisnel/ads/Silence.h"
#include "platform/context/Bus.h"
#include "sorbel/display/view/MainViewManager.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// The badge at the right edge of the lobby, which leads to a page of offers.
class LobbyBadge : public Described<LobbyBadge, Object> {
public:
    LobbyBadge();

private:
    void show();
    void takeDown();
    void moveAlong();
    void dropUnwanted();
    void onPageOpened();
    void onPageClosed();
    void makeWay();

    bool _isWanted = false;
    std::shared_ptr<BurstlyBannerController> _banner;
    /// While its page is open.
    std::optional<Silence> _silence;
    Shared<Bus> _bus;
    Shared<BurstlySystemModel> _system;
    Shared<OfferRewards> _rewards;
    Shared<MainViewManager> _views;
    Shared<ScreenNavigationContext> _screens;
};

} // namespace brisnel
