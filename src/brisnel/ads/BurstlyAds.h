#pragma once

#include "brisnel/ads/Burstly.h"

namespace brisnel {

/// A full page that covers the game until the player closes it.
class BurstlyInterstitialController : public Described<BurstlyInterstitialController, BurstlyAd> {
public:
    explicit BurstlyInterstitialController(std::string zoneId);

    /// Whether it is there, and can be shown at once.
    bool isCached() const { return _isCached; }
    Signal<> shown;
    Signal<> dismissed;
    Signal<> failed;

    void didCache(const std::string&) override { _isCached = true; }
    void didShow(const std::string&) override { shown.dispatch(); }
    void willDismissFullScreen(const std::string&) override { dismissed.dispatch(); }
    void didHide(const std::string&) override { dismissed.dispatch(); }
    void wasClicked(const std::string&) override { dismissed.dispatch(); }
    void didFailWithError(std::int32_t code, const std::string& description) override;

private:
    bool _isCached = false;
};

/// A small one over the game, which can lead to a full page. It is hidden while a dialog is open.
class BurstlyBannerController : public Described<BurstlyBannerController, BurstlyAd> {
public:
    /// The box is in points of the network's, and the anchor is a side of the screen.
    BurstlyBannerController(std::string zoneId, Rect box, int anchor);

    void setHidden(bool isHidden) { call("::SetHidden", isHidden); }

    /// Whether it is known if there is anything to see.
    bool hasAttemptedToLoadAd() const { return _hasAttempted; }
    Signal<> attempted;
    Signal<> tookOverFullScreen;
    Signal<> dismissedFullScreen;

    void didShow(const std::string&) override { onAttempt(); }
    void didFailWithError(std::int32_t code, const std::string& description) override;
    void willTakeOverFullScreen(const std::string&) override { tookOverFullScreen.dispatch(); }
    void willDismissFullScreen(const std::string&) override { dismissedFullScreen.dispatch(); }

private:
    void onAttempt();

    bool _hasAttempted = false;
};

} // namespace brisnel
