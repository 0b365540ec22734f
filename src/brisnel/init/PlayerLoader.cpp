#include "brisnel/init/PlayerLoader.h"

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/ProgressionEvents.h"
#include "brisnel/common/rest/Server.h"
#include "platform/core/Log.h"
#include "sorbel/game/ScreenNavigationEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

/// A session that goes on from an earlier run comes without a sign-in, which would have told the account.
void requirePlayer(const std::string& account) {
    const std::string& expected = Shared<OrxId>()->value;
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
        if (!_isLoading)
            bus().tell(PlayerLoaded{});
    }));
}

void PlayerLoader::load() {
    ++_load;
    _isLoading = true;
    _wallet->expectData();
    server().ask(GetWallet{}, step<&PlayerLoader::onWallet>());
    // The progress refers to the catalogue.
    _catalogue->whenInitialized(step<&PlayerLoader::askForProgress>());
}

void PlayerLoader::askForProgress() {
    server().ask(GetProgress{}, step<&PlayerLoader::onProgress>());
}

void PlayerLoader::onWallet(const proto::BasePlayer& player) {
    bus().tell(PlayerReplaced{});
    for (const proto::Wallet& wallet : player.wallets) {
        const auto balance = static_cast<double>(*wallet.balance);
        if (!wallet.balance.has())
            logWarn("A wallet of {0} has no balance", wallet.currencyType);
        else if (wallet.currencyType == "COINS")
            _wallet->setCoins(balance);
        else if (wallet.currencyType == "DIAMONDS")
            _wallet->setDiamonds(balance);
        else
            logWarn("Unhandled currency type: {0}", wallet.currencyType);
    }
    _wallet->setInitialized();
    bus().tell(WalletLoaded{});
}

void PlayerLoader::onProgress(const proto::PlayerStats& progress) {
    bus().tell(PlayerReplaced{});
    _player->readFromMessage(progress);
    Shared<OrxId>()->value = _player->id;
    _saves->syncSaveToServer(SaveService::Reload::ifChanged, step<&PlayerLoader::onSynced>());
}

void PlayerLoader::onSynced(bool isReloadNeeded) {
    // Nobody asks for a wallet twice at the same time.
    if (isReloadNeeded)
        _wallet->whenInitialized(step<&PlayerLoader::load>());
    else
        _wallet->whenInitialized(step<&PlayerLoader::proceed>());
}

void PlayerLoader::proceed() {
    _isLoading = false;
    bus().tell(CheckForUnlocks{});
    bus().tell(SetHome{_player->getLatestSuiteUnlocked()});
    bus().tell(PlayerLoaded{});
}

} // namespace brisnel
