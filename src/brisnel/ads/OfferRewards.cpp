#include "brisnel/ads/OfferRewards.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "platform/core/Log.h"

using namespace platform;
using namespace brisnel::CommonIdentifiers;

namespace brisnel {

void OfferRewards::onCreated() {
    _bus->addEventListener(TessikIdentitySet::TYPE, bound<&OfferRewards::start>(this));
}

void OfferRewards::start() {
    if (_context || !Burstly::context() || !_identity->isSet())
        return;
    _context = Burstly::context();
    _context->call("BurstlyCurrency::Create");
    _context->call("BurstlyCurrency::Init", {_system->appId(), _identity->tessikUserId()});
    _context->status.add(bound(this, [this] {
        _context->call("BurstlyCurrency::Update", {shared_from_this(), false});
    }));
    _system->setReady();
    // What was earned at the end of the last run.
    refresh();
}

void OfferRewards::refresh() {
    if (_context)
        _context->call("BurstlyCurrency::Update", {shared_from_this(), true});
}

void OfferRewards::poll() {
    constexpr double pollMs = 15000;
    constexpr int polls = 12;
    refresh();
    _polls = create<Timer>(pollMs, polls);
    _polls->fired.add(bound<&OfferRewards::refresh>(this));
    _polls->start();
}

void OfferRewards::didUpdateBalances(const std::vector<AdReward>& rewards) {
    for (const AdReward& reward : rewards)
        if (reward.change > 0)
            credit(reward);
}

void OfferRewards::didFailToUpdateBalances(const std::string& error) {
    logWarn("What offers have paid is not known: {}", error);
}

void OfferRewards::credit(const AdReward& reward) {
    using namespace CurrencyVerifier;
    constexpr double hundredths = 100;
    constexpr int coinsId = 0, diamondsId = 1;
    if (_polls)
        _polls->stop();
    double amount = reward.change;
    if (reward.currency == AWARD_COINS)
        amount = validateCurrencyDelta(amount * hundredths, Delta::coins, coinsId);
    else if (reward.currency == AWARD_DIAMONDS)
        amount = validateCurrencyDelta(amount, Delta::diamonds, diamondsId);
    else
        return logError("Unknown currency {}", reward.currency);
    _changes->record(proto::BurstlyRewardClaimChange{.awards = {toAward(reward.currency, amount)}});
    _changes->flush();
    _context->call("BurstlyCurrency::DecreaseBalance", {reward.change, reward.currency});
}

} // namespace brisnel
