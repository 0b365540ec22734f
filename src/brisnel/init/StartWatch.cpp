#include "brisnel/init/StartWatch.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/StartEvents.h"
#include "brisnel/save/SaveEvents.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/game/GameEvents.h"
#include "sorbel/game/GameInitEvents.h"

namespace brisnel {

void StartWatch::begin() {
    constexpr double patienceMs = 30'000;
    _patience = create<Timer>(patienceMs);
    _patience->fired.add(bound<&StartWatch::onStandstill>(this));
    _patience->start();
    bus()
        .on<BootstrapLoaded, AssetManagerReady, GameInitialized, LoadingScreenShown, ConfigIndexLoaded, CatalogueLoaded,
            Authenticated, WalletLoaded, PlayerLoaded, ChangesSaved, AudioReady, NavigationLoaded, GameResumed>(
            bound<&StartWatch::onProgress>(this));
    bus().on<AssetManagerReady>(bound<&StartWatch::watchDownloads>(this));
    bus().on<GamePaused>(bound<&Timer::stop>(_patience.get()));
    _navigation->signalScreenEntered.addOnce(bound<&StartWatch::end>(this));
}

void StartWatch::watchDownloads() {
    for (const auto& [name, pack] : AssetManager::current()->assetPacks())
        pack->downloadingProgressSignal.add(bound<&StartWatch::onProgress>(this));
}

void StartWatch::onProgress() {
    _errors->withdraw(*this);
    if (std::exchange(_isAskingForGuest, false))
        bus().tell(WithdrawNativeAlert{.owner = this});
    _patience->reset();
    _patience->start();
}

void StartWatch::onStandstill() {
    // What has failed for good has told so.
    if (_errors->isErrorDialogGuarded())
        return;
    if (_games->isStarting())
        return askForGuest();
    // Everything else that the start waits for tries again by itself.
    _errors->displayNetworkError(
        "The start doesn't get on", [] { Injector::current().get<AuthService>()->signInNow(); }, this);
}

/// Without the games service, whoever plays with the account there would come to another game. That is for the player
/// to decide.
void StartWatch::askForGuest() {
    if (std::exchange(_isAskingForGuest, true))
        return;
    const auto answer = [this](void (GoogleGamesService::*choose)()) {
        return [this, choose] {
            _isAskingForGuest = false;
            (_games.get()->*choose)();
        };
    };
    const TextLocalizer& texts = *TextLocalizer::current();
    bus().tell(ShowNativeAlert{{.title = texts.getText("base_alert_games_title"),
                                .message = texts.getText("base_alert_games_message"),
                                .buttonLabel = texts.getText("base_alert_retry_action"),
                                .button2Label = texts.getText("base_alert_guest_action"),
                                .buttonHandler = answer(&GoogleGamesService::tryStartAgain),
                                .button2Handler = answer(&GoogleGamesService::endStart),
                                .owner = this}});
}

void StartWatch::end() {
    _errors->withdraw(*this);
    Injector::current().unmap<StartWatch>();
}

} // namespace brisnel
