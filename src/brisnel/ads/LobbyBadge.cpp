#include "brisnel/ads/LobbyBadge.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/InterstitialEvents.h"
#include "platform/display/DisplayList.h"
#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/widget/LayoutComponents.h"

namespace brisnel {
namespace {

/// In points of the network's.
Rect badgeBox() {
    constexpr double size = 57, topShare = 3.0 / 16;
    const Rect& seen = DisplayGlobalContext::screenManager().viewport();
    const Rect free = withoutNotch(seen);
    const Rect game =
        DisplayList::current()->stage()->toPixels() * Rect{free.x - seen.x, free.y - seen.y, free.width, free.height};
    const double pixelsPerPoint = BuildGlobalProperties::isIOS() ? Burstly::nativeViewPixelRatio() : 1;
    const double side = size * Burstly::adScale();
    return {(game.x + game.width) / pixelsPerPoint - side, (game.y + game.height * topShare) / pixelsPerPoint, side,
            side};
}

} // namespace

LobbyBadge::LobbyBadge() {
    _bus->on<PlayerAdmitted>(bound<&LobbyBadge::show>(this));
    _screens->signalScreenLeft.add(bound<&LobbyBadge::takeDown>(this));
    DisplayGlobalContext::screenManager().stage().addEventListener(Stage::resize, bound<&LobbyBadge::moveAlong>(this));
    _bus->on<DisposeActiveBanners>(bound<&LobbyBadge::takeDown>(this));
    View& dialogs = *_views->rootView();
    dialogs.bindEvent(UIDialogViewManager::EVENT_FIRST_DIALOG_OPENED, bound<&LobbyBadge::makeWay>(this));
    dialogs.bindEvent(UIDialogViewManager::EVENT_LAST_DIALOG_CLOSED, bound<&LobbyBadge::makeWay>(this));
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
        makeWay();
    }));
}

void LobbyBadge::takeDown() {
    _isWanted = false;
    dropUnwanted();
}

/// In another window the game can lie elsewhere, and the badge would cover what it lay beside.
void LobbyBadge::moveAlong() {
    if (!_isWanted || _silence || !_banner || !_banner->hasAttemptedToLoadAd())
        return;
    _banner = nullptr;
    show();
}

/// The network doesn't like to lose one that it is still fetching, and only the banner tells when its page is closed.
void LobbyBadge::dropUnwanted() {
    if (!_isWanted && !_silence && _banner && _banner->hasAttemptedToLoadAd())
        _banner = nullptr;
}

/// It would lie over the buttons of a dialog.
void LobbyBadge::makeWay() {
    if (_banner)
        _banner->setHidden(_views->hasDialog());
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
