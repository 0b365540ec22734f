/*
 * Moves what the ad network owes for offers into the player's save. The first sign-in waits until
 * both the network's context and the player are there, whichever comes last. Updates then have the
 * network call back with balances; a positive one is compared with the total already claimed,
 * credited, recorded and flushed, and only then taken off the network's balance.
 */
#include "brisnel/ads/OfferRewards.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/events/StoreEvents.h"
#include "brisnel/common/events/TopHUDEvents.h"
#include "platform/core/Log.h"
#include "proto/SaveChange.h"
#include "sorbel/game/GameEvents.h"

using namespace brisnel::CommonIdentifiers;

namespace brisnel {

void OfferRewards::onCreated() {
    _bus->on<TessikIdentitySet>(bound<&OfferRewards::start>(this));
    _bus->on<PlayerLoaded>(bound<&OfferRewards::onPlayerLoaded>(this));
    _bus->on<GameResumed>(bound(this, [this] { update(); }));
    // The claimed totals are rebuilt from the save at each load, so none of a previous player's
    // remain.
    _player->onEachLoad(bound(this, [this](const proto::PlayerStats& stats) {
        _claimed.clear();
        for (const proto::OfferAccount& account : stats.offerAccounts)
            _claimed[account.id] = account.claimed;
    }));
}

void OfferRewards::start() {
    // Once the context is taken, further calls do nothing, so the status listener is added once.
    if (_context || !Burstly::context() || !_identity->isSet())
        return;
    _context = Burstly::context();
    _context->call("BurstlyCurrency::Create");
    _context->status.add(bound(this, [this] { update(Refresh::no); }));
    _system->setReady();
    signIn();
}

/// What was earned at the end of the last run comes now.
void OfferRewards::onPlayerLoaded() {
    _isPlayerLoaded = true;
    signIn();
}

void OfferRewards::signIn() {
    // Both start() and onPlayerLoaded() come here, and the earlier of the two finds a condition
    // unmet.
    if (_context && *_isPlayerLoaded)
        _context->call("BurstlyCurrency::Init", {_system->appId(), user()});
    update();
}

void OfferRewards::update(Refresh refresh) {
    if (_context && *_isPlayerLoaded)
        _context->call("BurstlyCurrency::Update", {shared_from_this(), refresh == Refresh::yes});
}

void OfferRewards::poll() {
    constexpr double pollMs = 15000;
    constexpr int polls = 12;
    update();
    // 12 ticks of 15,000 ms make 180 seconds, after the immediate update above.
    _polls = create<Timer>(pollMs, polls);
    _polls->fired.add(bound(this, [this] { update(); }));
    _polls->start();
}

void OfferRewards::didUpdateBalances(const std::vector<AdReward>& rewards) {
    for (const AdReward& reward : rewards) {
        if (reward.change <= 0)
            continue;
        // Something has come, even if in an unknown currency, so polling ends.
        _polls = nullptr;
        if (reward.currency == AWARD_COINS || reward.currency == AWARD_DIAMONDS)
            take(reward);
        else
            logError("Unknown currency {}", reward.currency);
    }
}

void OfferRewards::didFailToUpdateBalances(const std::string& error) {
    logWarn("What offers have paid is not known: {}", error);
}

/// The game can have ended before the network heard that the player has the reward. Then it reports it again.
void OfferRewards::take(const AdReward& reward) {
    const proto::OfferAccount account{.id = user() + '/' + reward.currency,
                                      .claimed = static_cast<std::uint64_t>(reward.earned)};
    // An account without an entry counts as 0 claimed.
    const std::uint64_t before = std::exchange(_claimed[account.id], *account.claimed);
    // With 300 claimed, 500 earned and a change of 200, 200 are credited. If the same report comes
    // again, 500 - 500 leaves nothing to credit, but the balance is still decreased below.
    if (const std::int64_t unclaimed = reward.earned - static_cast<std::int64_t>(before); unclaimed > 0)
        credit(reward.currency, static_cast<double>(std::min<std::int64_t>(reward.change, unclaimed)), account);
    _context->call("BurstlyCurrency::DecreaseBalance", {reward.change, reward.currency});
}

void OfferRewards::announce(const std::string& currency, double amount) {
    // Nobody sees what flies behind the store.
    if (_store->isStoreOpen())
        _bus->tell(ShowPurchaseConfirmation{
            .currency = currency, .amount = amount, .icon = currency + "_1", .isUnexpected = true});
    else
        _bus->tell(WinningsCollected{currency});
}

void OfferRewards::credit(const std::string& currency, double amount, const proto::OfferAccount& account) {
    using namespace CurrencyVerifier;
    constexpr int coinsId = 0, diamondsId = 1;
    // Coins are scaled by proto::coin for the save, diamonds are not; announce() gets the unscaled
    // amount.
    const double delta = currency == AWARD_COINS ? validateCurrencyDelta(amount * proto::coin, Delta::coins, coinsId)
                                                 : validateCurrencyDelta(amount, Delta::diamonds, diamondsId);
    announce(currency, amount);
    // The award and the new claimed total go in one change, so neither is recorded without the
    // other.
    _changes->record(proto::BurstlyRewardClaimChange{.awards = {toAward(currency, delta)}, .account = account});
    _changes->flush();
}

} // namespace brisnel
