#include "brisnel/ads/Interstitials.h"

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/LobbyEvents.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/IDisplayElementFactory.h"

using namespace platform;
using namespace brisnel::BurstlyConstants;

namespace brisnel {

// ---- A showing

void InterstitialShow::onCreated() {
    constexpr double patienceMs = 15000;
    _limit = after(patienceMs, bound<&InterstitialShow::end>(this));
    _system->callOnReady(bound<&InterstitialShow::begin>(this));
}

void InterstitialShow::begin() {
    if (!_onEnd)
        return;
    const auto page = _system->interstitial(_zoneId);
    page->shown.addOnce(bound<&InterstitialShow::onShown>(this));
    page->dismissed.addOnce(bound<&InterstitialShow::end>(this));
    page->failed.addOnce(bound<&InterstitialShow::end>(this));
    page->showAd();
}

void InterstitialShow::onShown() {
    _limit->stop();
    _bus->tell(AnalyticsEvent(AnalyticsEvents::BURSTLY_INTERSTITIAL_DISPLAYED));
}

/// A page that comes too late has nobody who waits for it, and must not cover the game.
void InterstitialShow::end() {
    _limit->stop();
    _system->disposeInterstitial(_zoneId);
    if (const auto onEnd = std::exchange(_onEnd, nullptr))
        onEnd();
}

BurstlyInterstitialDialog::BurstlyInterstitialDialog(std::string zoneId)
    : Described(sorbel::DisplayGlobalContext::elementFactory().createDisplayElementContainer(),
                "BurstlyInterstitial_" + zoneId),
      _zoneId(std::move(zoneId)) {}

void BurstlyInterstitialDialog::onPlacedInFront() {
    if (!_show)
        _show = create<InterstitialShow>(_zoneId, bound<&BurstlyInterstitialDialog::close>(this));
}

// ---- When they come

Interstitials::Interstitials() {
    _bus->once<LobbyEntered>(bound<&Interstitials::onFirstLobby>(this));
    _bus->on(bound<&Interstitials::onNextSet>(this));
    _bus->on(bound<&Interstitials::onShowNext>(this));
}

/// Who has never been on a machine sees none of them in this run.
void Interstitials::onFirstLobby() {
    constexpr const char* firstMachine = "s1g1m1";
    if (!_player->firstTimeFlagModel()->hasSeenById(firstMachine)) {
        _system->removeZone(POST_SLOT_INTERSTITIAL);
        _system->removeZone(POST_BONUS_INTERSTITIAL);
        return;
    }
    if (const std::string page = _system->zoneId(FIRST_LOBBY_INTERSTITIAL); _system->isReady() && !page.empty())
        _views->dialogManager().openDialogInBack(create<BurstlyInterstitialDialog>(page));
    cache(POST_SLOT_INTERSTITIAL);
    cache(POST_BONUS_INTERSTITIAL);
}

void Interstitials::onShowNext(const ShowInterstitial& event) {
    const std::string zoneName = std::exchange(_nextZone, {});
    const std::string zone = _system->zoneId(zoneName);
    if (!_system->isSupported() || zone.empty()) {
        if (event.onDone)
            event.onDone();
        return;
    }
    _show = create<InterstitialShow>(zone, bound(this, [this, zoneName, onDone = event.onDone] {
                                         cache(zoneName.c_str());
                                         if (onDone)
                                             onDone();
                                     }));
}

void Interstitials::cache(const char* zoneName) {
    if (const std::string zone = _system->zoneId(zoneName); !zone.empty())
        _system->callOnReady(bound(this, [this, zone] { _system->interstitial(zone)->cacheAd(); }));
}

} // namespace brisnel
