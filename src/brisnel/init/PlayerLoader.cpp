/*
 * Fetches the wallet and the progress of the player whenever Authenticated is told, and puts them
 * into the shared models once both have come. load() begins an attempt, whose answers go through
 * onWallet and onProgress to sendWhatWaits, and replace() ends it when the save service has called
 * back. The attempt lives in _load: step() drops a callback whose attempt is no longer the current
 * one, and a ChangesSaved meanwhile marks it outdated, so that replace() begins anew. AwaitPlayer
 * is answered when no load runs and no other account is on its way.
 */
#include "brisnel/init/PlayerLoader.h"

#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Log.h"
#include "proto/PlayerChanges.h"
#include "sorbel/game/ScreenNavigationEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

/// A session that goes on from an earlier run comes without a sign-in, which would have told the account.
void requirePlayer(const std::string& account) {
    const std::string& expected = Shared<OrxId>()->value;
    // With "a1" expected, "a1" passes, while "b2" and an empty account throw. With none expected
    // yet, "b2" passes too.
    if (account.empty() || (!expected.empty() && account != expected))
        throw Error("The answer isn't about the player");
}

struct GetWallet {
    static constexpr const char* endpoint = "get_player_proto";
    static constexpr bool holdsGame = true;
    using Answer = proto::BasePlayer;

    static void write(Record& values) { values.set("player_fields", "WALLET.DIAMONDS,WALLET.COINS"); }
    static void check(const Answer& player) {
        requirePlayer(player.orxId);
        if (std::ranges::none_of(player.wallets, [](const auto& wallet) { return wallet.currencyType == "COINS"; }))
            throw Error("The player has no wallet");
    }
};

struct GetProgress {
    static constexpr const char* endpoint = "get_player_stats_proto";
    static constexpr bool holdsGame = true;
    using Answer = proto::PlayerStats;

    static void check(const Answer& progress) { requirePlayer(progress.id); }
};

} // namespace

void PlayerLoader::onCreated() {
    bus().on<Authenticated>(bound<&PlayerLoader::load>(this));
    bus().on<AwaitPlayer>(bound(this, [this] {
        _isAwaited = true;
        answer();
    }));
    bus().on<ChangesSaved>(bound(this, [this] {
        if (_load)
            _load->isOutdated = true;
    }));
    // Another account was asked for, and it is the same.
    bus().on<SessionRenewed>(bound<&PlayerLoader::answer>(this));
}

void PlayerLoader::answer() {
    const bool isNextComing = _load || !_session->isAuthenticated() || _session->isChangingAccount();
    if (_isAwaited && !isNextComing)
        tellReady();
}

void PlayerLoader::tellReady() {
    _isAwaited = false;
    bus().tell(PlayerReady{});
}

void PlayerLoader::load() {
    // A new object makes the steps of an earlier load stale, since they compare it with the one
    // they captured. So it has to come before the first step() below.
    _load = std::make_shared<Load>();
    // What ends now is sent when it is known what the server has.
    _wallet->expectData();
    _player->expectData();
    bus().tell(PlayerLeaves{});
    server().ask(GetWallet{}, step<&PlayerLoader::onWallet>());
    // The progress refers to the catalogue.
    _catalogue->whenInitialized(step<&PlayerLoader::askForProgress>());
}

void PlayerLoader::askForProgress() {
    server().ask(GetProgress{}, step<&PlayerLoader::onProgress>());
}

void PlayerLoader::onWallet(const proto::BasePlayer& wallet) {
    _load->wallet = wallet;
    sendWhatWaits();
}

void PlayerLoader::onProgress(const proto::PlayerStats& progress) {
    _load->progress = progress;
    sendWhatWaits();
}

void PlayerLoader::sendWhatWaits() {
    // The answers come in either order: the first returns here, the second goes on.
    if (!_load->wallet || !_load->progress)
        return;
    Shared<OrxId>()->value = *_load->progress->id;
    _saves->sendWhatWaits(*_load->progress, step<&PlayerLoader::replace>());
}

void PlayerLoader::replace() {
    // Both answers may have been read before the server saved, and so lack those changes. The new
    // load begins unmarked.
    if (_load->isOutdated)
        return load();
    // A screen can have come that was on its way.
    bus().tell(PlayerLeaves{});
    bus().tell(PlayerReplaced{});
    proto::PlayerState player = loadedPlayer();
    _saves->addWhatWaits(player);
    _wallet->setCoins(static_cast<double>(player.coins));
    _wallet->setDiamonds(static_cast<double>(player.diamonds));
    _player->readFromMessage(player.stats);
    // Cleared only after loadedPlayer() has read both answers, and before the events below, so
    // that their listeners find no load under way.
    _load = nullptr;
    _wallet->setInitialized();
    bus().tell(WalletLoaded{});
    bus().tell(CheckForUnlocks{});
    bus().tell(SetHome{_player->getLatestSuiteUnlocked()});
    bus().tell(PlayerLoaded{});
    tellReady();
}

proto::PlayerState PlayerLoader::loadedPlayer() const {
    // The models' present amounts stand wherever the server gives none. With 20 diamonds here, and
    // an answer of 500 coins and a diamond wallet without a balance, the result is 500 coins and
    // 20 diamonds.
    proto::PlayerState player{.coins = static_cast<std::int64_t>(_wallet->coins()),
                              .diamonds = static_cast<std::int64_t>(_wallet->diamonds()),
                              .stats = *_load->progress};
    for (const proto::Wallet& wallet : _load->wallet->wallets) {
        if (!wallet.balance.has())
            logWarn("A wallet of {0} has no balance", wallet.currencyType);
        else if (wallet.currencyType == "COINS")
            player.coins = *wallet.balance;
        else if (wallet.currencyType == "DIAMONDS")
            player.diamonds = *wallet.balance;
        else
            logWarn("Unhandled currency type: {0}", wallet.currencyType);
    }
    return player;
}

} // namespace brisnel
