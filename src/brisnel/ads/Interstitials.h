#pragma once

#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Timer.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// One showing of a full page. It ends when the player has closed the page, and after 15 seconds if there is nothing to
/// see by then: an advertisement never holds up the game.
class InterstitialShow : public platform::Described<InterstitialShow, platform::Object> {
public:
    /// Calls back at the end, never at once.
    InterstitialShow(std::string zoneId, platform::Callback<void()> onEnd)
        : _zoneId(std::move(zoneId)), _onEnd(std::move(onEnd)) {}

protected:
    void onCreated() override;

private:
    void begin();
    void onShown();
    void end();

    std::string _zoneId;
    platform::Callback<void()> _onEnd;
    std::shared_ptr<platform::Timer> _limit;
    platform::Shared<BurstlySystemModel> _system;
    platform::Shared<platform::Bus> _bus;
};

/// Keeps the player from touching the game while a page is on its way. Nothing of it is seen.
class BurstlyInterstitialDialog : public platform::Described<BurstlyInterstitialDialog, sorbel::UIDialogView> {
public:
    explicit BurstlyInterstitialDialog(std::string zoneId);

    void onPlacedInFront() override;

private:
    std::string _zoneId;
    std::shared_ptr<InterstitialShow> _show;
};

/// Shows the full pages: at the first lobby of a player who comes back, and on the way back from a machine or a bonus
/// game. The next page is fetched while the player plays.
class Interstitials : public platform::Described<Interstitials, platform::Object> {
public:
    Interstitials();

private:
    void onFirstLobby();
    void onNextSet(const SetNextInterstitial& event) { _nextZone = event.zoneName; }
    void onShowNext(const ShowInterstitial& event);
    void cache(const char* zoneName);

    std::string _nextZone;
    /// The one that the way back waits for.
    std::shared_ptr<InterstitialShow> _show;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<BurstlySystemModel> _system;
    platform::Shared<PlayerStatsModel> _player;
    platform::Shared<sorbel::MainViewManager> _views;
};

} // namespace brisnel
