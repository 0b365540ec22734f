#pragma once

#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/model/FirstTimeConfigModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Timer.h"

namespace brisnel {

/// Shows the full pages: before the first lobby of a player who comes back, and on the way back from a machine or a
/// bonus game. They are fetched while the player plays. One that isn't there when its moment comes doesn't come, so
/// nobody ever waits for an advertisement.
class Interstitials : public platform::Described<Interstitials, platform::Object> {
public:
    Interstitials();

private:
    void onPlayerLoaded();
    void onNextSet(const SetNextInterstitial& event);
    void onShowNext(const ShowInterstitial& event);
    void fetch(const char* zoneName);
    void onShown();
    void end();

    /// Whoever has never been on a machine sees none in this run.
    bool _isPlayerNew = true;
    std::string _nextZone;
    /// Those that are fetched or on their way, by their zones.
    std::map<std::string, std::shared_ptr<BurstlyInterstitialController>> _pages;

    std::shared_ptr<BurstlyInterstitialController> _shown;
    platform::Callback<void()> _onEnd;
    std::shared_ptr<platform::Timer> _limit;

    platform::Shared<platform::Bus> _bus;
    platform::Shared<BurstlySystemModel> _system;
    platform::Shared<PlayerStatsModel> _player;
    platform::Shared<FirstTimeConfigModel> _firstTimeEvents;
};

} // namespace brisnel
