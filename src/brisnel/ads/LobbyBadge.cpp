#include "brisnel/ads/LobbyBadge.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

namespace brisnel {
namespace {

/// In points of the network's.
Rect badgeBox() {
    constexpr double size = 57, topShare = 3.0 / 16;
    Rect screen = DisplayGlobalContext::screenManager().stageBounds();
    if (BuildGlobalProperties::isIOS()) {
        screen.width /= Burstly::nativeViewPixelRatio();
        screen.height /= Burstly::nativeViewPixelRatio();
    }
    const double side = size * Burstly::adScale();
    return {screen.width - side, screen.height * topShare, side, side};
}

} // namespace

LobbyBadge::LobbyBadge() {
    _bus->on<PlayerAdmitted>(bound<&LobbyBadge::show>(this));
    _screens->signalScreenLeft.add(bound<&LobbyBadge::takeDown>(this));
    _bus->on<DisposeActiveBanners>(bound<&LobbyBadge::takeDown>(this));
    View& dialogs = *_views->dialogManager().rootView();
    dialogs.bindEvent(UIDialogViewManager::EVENT_FIRST_DIALOG_OPENED, bound(this, [this] { setHidden(true); }));
    dialogs.bindEvent(UIDialogViewManager::EVENT_LAST_DIALOG_CLOSED, bound(this, [this] { setHidden(false); }));
}

void LobbyBadge::show() {
    const std::string zone = _system->zoneId(BurstlyConstants::PELLIMOR);
    if (zone.empty())
        return;
    _isWanted = true;
    _system->callOnReady(bound(this, [this, zone] {
        if (!_isWanted || _banner)
            return;
        _banner = create<BurstlyBannerController>(zone, badgeBox(), BurstlyConstants::BURSTLY_ANCHOR_RIGHT);
        _banner->attempted.add(bound<&LobbyBadge::dropUnwanted>(this));
        _banner->tookOverFullScreen.add(bound<&LobbyBadge::onPageOpened>(this));
        _banner->dismissedFullScreen.add(bound<&LobbyBadge::onPageClosed>(this));
        _banner->showAd();
        setHidden(_views->dialogManager().numVisibleDialogs() > 0);
    }));
}

void LobbyBadge::takeDown() {
    _isWanted = false;
    dropUnwanted();
}

/// The network doesn't like to lose one that it is still fetching, and only the banner tells when its page is closed.
void LobbyBadge::dropUnwanted() {
    if (!_isWanted && !_silence && _banner && _banner->hasAttemptedToLoadAd())
        _banner = nullptr;
}

void LobbyBadge::setHidden(bool isHidden) {
    if (_banner)
        _banner->setHidden(isHidden);
}

void LobbyBadge::onPageOpened() {
    _silence.emplace(bound<&LobbyBadge::onPageClosed>(this));
}

/// Android's network takes its time until it knows what the player has earned.
void LobbyBadge::onPageClosed() {
    constexpr double androidDelayMs = 30000;
    _silence.reset();
    after(BuildGlobalProperties::isIOS() ? 0 : androidDelayMs,
          bound(_rewards.get(), [rewards = _rewards.get()] { rewards->poll(); }));
    dropUnwanted();
}

} // namespace brisnel
