/*
 * Fetches full pages ahead of time and shows one when asked. SetNextInterstitial names the zone,
 * and ShowInterstitial moves its page from the fetched ones to the shown one. Dismissal, failure
 * and the time limit all lead to end(), which lets the game go on through the callback of the
 * event.
 */
#include "brisnel/ads/Interstitials.h"

#include "brisnel/common/analytics/AnalyticsEvent.h"
#include "brisnel/common/analytics/AnalyticsEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "platform/runtime/Application.h"
#include "sorbel/game/GameEvents.h"

using namespace brisnel::BurstlyConstants;

namespace brisnel {

Interstitials::Interstitials() {
    // The flags are read in onPlayerLoaded(), so it waits until the first-time events are
    // initialized as well.
    _bus->once<PlayerLoaded>(
        bound(this, [this] { _firstTimeEvents->whenInitialized(bound<&Interstitials::onPlayerLoaded>(this)); }));
    _bus->on(bound<&Interstitials::onNextSet>(this));
    _bus->on(bound<&Interstitials::onShowNext>(this));
    // Whoever has followed an advertisement finds it again.
    _bus->on<GamePaused, GameResumed>(bound<&Interstitials::limitLook>(this));
}

void Interstitials::onPlayerLoaded() {
    constexpr const char* firstMachine = "s1g1m1";
    // This has to be known before fetch(), which does nothing for a new player.
    _isPlayerNew = !_player->firstTimeFlagModel()->hasSeenById(firstMachine);
    _nextZone = FIRST_LOBBY_INTERSTITIAL;
    fetch(FIRST_LOBBY_INTERSTITIAL);
}

void Interstitials::onNextSet(const SetNextInterstitial& event) {
    _nextZone = event.zoneName;
    // Both zones are fetched whichever comes next; a page that is already held isn't fetched
    // again.
    fetch(POST_SLOT_INTERSTITIAL);
    fetch(POST_BONUS_INTERSTITIAL);
}

void Interstitials::fetch(const char* zoneName) {
    if (!_isPlayerNew)
        _system->callOnReady(bound(this, [this, zoneName] {
            const std::string zone = _system->zoneId(zoneName);
            // Checked only now, because several requests for a zone can wait for the network, and
            // the first one to run makes the page.
            if (zone.empty() || _pages.contains(zoneName))
                return;
            const auto page = _pages[zoneName] = create<BurstlyInterstitialController>(zone);
            // Without its entry, the zone can be fetched again later.
            page->failed.addOnce(bound(this, [this, zoneName] { _pages.erase(zoneName); }));
            page->cacheAd();
        }));
}

void Interstitials::onShowNext(const ShowInterstitial& event) {
    // The zone is used up even if no page is there, so it has to be set again before the next one.
    const auto next = _pages.find(std::exchange(_nextZone, {}));
    if (next == _pages.end() || !next->second->isCached())
        return event.onDone();
    _shown = next->second;
    _pages.erase(next);
    _onEnd = event.onDone;
    _shown->shown.addOnce(bound<&Interstitials::onShown>(this));
    _shown->dismissed.addOnce(bound<&Interstitials::end>(this));
    _shown->failed.addOnce(bound<&Interstitials::end>(this));
    // It is there, so it is seen at once or not at all.
    constexpr double patienceMs = 500;
    _limit.set(patienceMs, bound<&Interstitials::end>(this));
    _shown->showAd();
}

void Interstitials::onShown() {
    // The silence also marks that a page is being seen; limitLook() does nothing without it.
    _silence.emplace(bound<&Interstitials::end>(this));
    limitLook();
    _bus->tell(AnalyticsEvent(AnalyticsEvents::BURSTLY_INTERSTITIAL_DISPLAYED));
}

/// Nobody looks at one for longer, so it has gone without a word.
void Interstitials::limitLook() {
    // The limit stops in the background and starts afresh on return: after 90 seconds of looking
    // and a pause, the page has the full 120 again.
    constexpr double longestMs = 120'000;
    if (_silence && Application::current().isInBackground())
        _limit.stop();
    else if (_silence)
        _limit.set(longestMs, bound<&Interstitials::end>(this));
}

void Interstitials::end() {
    _limit.stop();
    _silence.reset();
    _shown = nullptr;
    // It may have had offers.
    _rewards->update();
    // Emptied before the call, so a second end() calls nobody, and the callback can ask for
    // another page.
    if (const auto onEnd = std::exchange(_onEnd, nullptr))
        onEnd();
}

} // namespace brisnel
