#pragma once

#include "brisnel/ads/OfferRewards.h"
#include "brisnel/ads/Silence.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Alarm.h"

namespace brisnel {

/// Shows the full pages: before the first lobby of a player who comes back, and on the way back from a machine or a
/// bonus game. They are fetched while the player plays. One that isn't there when its moment comes doesn't come, so
/// nobody ever waits for an advertisement.
class Interstitials : public Described<Interstitials, Object> {
public:
    Interstitials();

private:
    void onPlayerLoaded();
    void onNextSet(const SetNextInterstitial& event);
    void onShowNext(const ShowInterstitial& event);
    void fetch(const char* zoneName);
    void onShown();
    void limitLook();
    void end();

    /// Whoever has never been on a machine sees none in this run.
    bool _isPlayerNew = true;
    std::string _nextZone;
    /// Those that are fetched or on their way, by their zones.
    std::map<std::string, std::shared_ptr<BurstlyInterstitialController>> _pages;

    std::shared_ptr<BurstlyInterstitialController> _shown;
    Callback<void()> _onEnd;
    Alarm _limit;
    std::optional<Silence> _silence;

    Shared<Bus> _bus;
    Shared<BurstlySystemModel> _system;
    Shared<OfferRewards> _rewards;
    Shared<PlayerStatsModel> _player;
    Shared<FirstTimeConfigModel> _firstTimeEvents;
};

} // namespace brisnel
