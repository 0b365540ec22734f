/*
 * Loads the configurations and then the player. After the sign-in the wallet is requested at once
 * and the progress when the catalogue is there. The answer with the progress triggers a sync of
 * the save, which ends either in a second round of both requests or in the home being set and
 * success being announced. All answers about the player pass requireAccount.
 */
#include "brisnel/init/PlayerCommands.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/rest/RestEvents.h"
#include "brisnel/config/ConfigCommands.h"
#include "brisnel/save/SaveEvent.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "proto/Player.h"
#include "sorbel/core/DataEvent.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace brisnel {
namespace {

using Request = RestServiceCommandEvent;

// The model is told to expect data before the request goes out, so that even a quick answer finds
// it prepared.
void requestWallet(platform::Bus& bus, BasePlayerModel& wallet) {
    wallet.expectData();
    bus.dispatchEvent(Request(Request::GET_PLAYER));
}

} // namespace

void InitBrisnelConfigCommand::execute() {
    _barrier.onComplete = [this] { bus().dispatchEvent(platform::Event(COMPLETE)); };
    // Both names are pending before either load begins, so that COMPLETE can't be dispatched after
    // just one answer.
    _barrier.addPendingTask(BRISNEL_CONFIG);
    _barrier.addPendingTask(FIRSTTIME_EVENTS);
    load<proto::BrisnelConfig>(BRISNEL_CONFIG, _catalogue);
    load<proto::FirstTimeConfig>(FIRSTTIME_EVENTS, _firstTimeEvents);
}

template <class T, class Model>
void InitBrisnelConfigCommand::load(const std::string& name, std::shared_ptr<Model> model) {
    // Held by the callback, because the barrier is a member and has to last until the second
    // answer.
    const auto self = sharedFrom(this);
    injector().get<ConfigService>()->getConfig<T>(name, [self, name, model](std::shared_ptr<const T> config) {
        model->setConfig(std::move(config));
        model->setInitialized();
        self->_barrier.completePendingTask(name);
    });
}

// The wallet is requested first, so that it is already expected when onSynced comes to wait for
// it.
void DispatchPostFirstAuthEventsCommand::execute() {
    requestWallet(bus(), *_wallet);
    // The catalogue holds what waits for it, which so must not hold the catalogue.
    _catalogue->whenInitialized([&bus = bus()] { bus.dispatchEvent(Request(Request::GET_PLAYER_STATS)); });
}

void LoadPlayerCommand::requireAccount(const std::string& id) const {
    // A session that goes on from an earlier run comes without a sign-in, which would have told the account.
    const std::string& account = shared<OrxId>().value;
    // An empty id always fails. While no account is known, any other id passes: "a1" is accepted
    // then, but throws once the account is "b2".
    if (id.empty() || (!account.empty() && id != account))
        throw platform::Error("The answer isn't about the player");
}

void RequestLoadPlayerCommand::populate() {
    LoadPlayerCommand::populate();
    data().set("player_fields", "WALLET.DIAMONDS,WALLET.COINS");
}

void RequestLoadPlayerCommand::read(const sorbel::RestAnswer& answer) {
    const auto player = answer.as<proto::BasePlayer>();
    requireAccount(player->orxId);
    // Only coins are demanded. A player without a wallet of DIAMONDS passes, and the model's
    // diamonds are then left as they were.
    if (std::ranges::none_of(player->wallets, [](const auto& wallet) { return wallet.currencyType == "COINS"; }))
        throw platform::Error("The player has no wallet");
}

void RequestLoadPlayerCommand::onSuccessHandler(const sorbel::RestAnswer& answer) {
    BasePlayerModel& player = shared<BasePlayerModel>();
    // A currency that isn't known here is logged and skipped, so a new one on the server doesn't
    // stop the start.
    for (const proto::Wallet& wallet : answer.as<proto::BasePlayer>()->wallets) {
        const auto balance = static_cast<double>(*wallet.balance);
        if (!wallet.balance.has())
            platform::logWarn("A wallet of {0} has no balance", wallet.currencyType);
        else if (wallet.currencyType == "COINS")
            player.setCoins(balance);
        else if (wallet.currencyType == "DIAMONDS")
            player.setDiamonds(balance);
        else
            platform::logWarn("Unhandled currency type: {0}", wallet.currencyType);
    }
    // Set after the loop, because onSynced waits for this and must go on with the new amounts.
    player.setInitialized();
    bus().dispatchEvent(platform::Event(RestEvents::GET_PLAYER_SUCCESS));
}

// Checks the account without touching the shared models, which are written in onSuccessHandler.
void RequestLoadPlayerStatsCommand::read(const sorbel::RestAnswer& answer) {
    requireAccount(*answer.as<proto::PlayerStats>()->id);
}

void RequestLoadPlayerStatsCommand::onSuccessHandler(const sorbel::RestAnswer& answer) {
    PlayerStatsModel& stats = shared<PlayerStatsModel>();
    stats.readFromMessage(*answer.as<proto::PlayerStats>());
    // From here on requireAccount compares with this id, so later answers must be about the same
    // account.
    shared<OrxId>().value = stats.id;
    bus().dispatchEvent(SaveEvent(SaveEvent::SYNC_SAVE_FROM_DISK_WITH_SAVE_RELOAD,
                                  [self = sharedFrom(this)](bool isReloadNeeded) { self->onSynced(isReloadNeeded); }));
}

// Both ways wait for the wallet: a reload would otherwise overlap with the first request, and
// proceed announces a player who has to be complete.
void RequestLoadPlayerStatsCommand::onSynced(bool isReloadNeeded) {
    // An older wallet that is still on its way must not come after the next.
    shared<BasePlayerModel>().whenInitialized([self = sharedFrom(this), isReloadNeeded] {
        if (isReloadNeeded)
            self->reload();
        else
            self->proceed();
    });
}

// The new progress goes through the sync again, so the rounds end only when a sync reports that no
// reload is needed.
void RequestLoadPlayerStatsCommand::reload() {
    requestWallet(bus(), shared<BasePlayerModel>());
    bus().dispatchEvent(Request(Request::GET_PLAYER_STATS));
}

void RequestLoadPlayerStatsCommand::proceed() {
    // Told before the latest suite is read, so that a suite unlocked at once can already become
    // the home. Success comes last, when the home has been told.
    bus().tell(CheckForUnlocks{});
    bus().tell(sorbel::SetHome{shared<PlayerStatsModel>().getLatestSuiteUnlocked()});
    bus().dispatchEvent(platform::Event(RestEvents::GET_PLAYER_STATS_SUCCESS));
}

} // namespace brisnel
