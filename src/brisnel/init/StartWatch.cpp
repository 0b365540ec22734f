/*
 * Watches whether the start gets on, by counting the seconds since the last sign of progress. A
 * timer calls look() once a second, while events of the start and downloading packs call
 * onProgress(), which sets the count to zero and withdraws the error. When the silence lasts,
 * onStandstill() shows a network error, whose callback is tryAgain().
 */
#include "brisnel/init/StartWatch.h"

#include "brisnel/common/OpenPage.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/runtime/Application.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/game/GameInitEvents.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

void StartWatch::begin() {
    constexpr double secondMs = 1000;
    _clock = create<Timer>(secondMs);
    _clock->fired.add(bound<&StartWatch::look>(this));
    _clock->start();
    bus()
        .on<BootstrapLoaded, AssetManagerReady, GameInitialized, LoadingScreenShown, ConfigIndexLoaded, CatalogueLoaded,
            Authenticated, WalletLoaded, PlayerLoaded, ChangesSaved, AudioReady, NavigationLoaded>(
            bound<&StartWatch::onProgress>(this));
    bus().on<AssetManagerReady>(bound<&StartWatch::watchDownloads>(this));
    Shared<ScreenNavigationContext>()->signalScreenEntered.addOnce(
        bound(this, [this](const std::string&, double) { _hasBegun = true; }));
}

void StartWatch::watchDownloads() {
    // A long download tells no event of the start, so its progress has to count as a sign of life.
    for (const auto& [name, pack] : AssetManager::current()->assetPacks())
        pack->downloadingProgressSignal.add(bound<&StartWatch::onProgress>(this));
}

void StartWatch::onProgress() {
    _secondsOfSilence = 0;
    _errors->withdraw(*this);
}

void StartWatch::look() {
    // The remainder is zero at 30, 60, 90 and so on, so a lasting silence is reported every 30
    // seconds and not at each tick.
    constexpr int patience = 30;
    if (_views->currentScreenView() || OpenPage::isAny() || Application::current().isInBackground())
        onProgress();
    else if (++_secondsOfSilence % patience == 0)
        onStandstill();
}

void StartWatch::onStandstill() {
    // What has failed for good has told so, and who has to sign in elsewhere is asked.
    if (_errors->isErrorDialogGuarded() || Shared<AuthService>()->isAwaitingPlayer())
        return;
    // The last argument names the owner of the error, by which onProgress() withdraws it.
    _errors->displayNetworkError("There is no screen, and nothing gets on", [this] { tryAgain(); }, this);
}

void StartWatch::tryAgain() {
    // Everything else that the start waits for tries again by itself.
    if (_hasBegun)
        bus().tell(ReloadPlayer{});
    else
        Injector::current().get<AuthService>()->signInNow();
}

} // namespace brisnel
