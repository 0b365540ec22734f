/*
 * Keeps the two balances of the wallet and tells listeners about them. Credits go through the
 * setters, so they too are validated and signalled, while ensure() only compares and takes
 * nothing.
 */
#include "brisnel/common/model/BasePlayerModel.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "brisnel/common/events/StoreEvents.h"
#include "platform/context/Bus.h"

#include <algorithm>
#include <cctype>

namespace brisnel {
namespace {

bool isCurrency(std::string_view name, std::string_view currency) {
    // Only the letters of `name` are lowered, so `currency` has to be in lower case already.
    return std::ranges::equal(name, currency, {}, [](unsigned char letter) { return std::tolower(letter); });
}

} // namespace

void BasePlayerModel::setCoins(double coins) {
    const double balance = CurrencyVerifier::validateCurrencyTotal(coins, _coins, CurrencyVerifier::Total::coins);
    // The exchange stores the new balance before the signal goes out, so a listener that reads
    // coins() gets the new one. An unchanged balance is signalled too.
    coinsUpdated.dispatch(std::exchange(_coins, balance), balance);
}

void BasePlayerModel::setDiamonds(double diamonds) {
    const double balance =
        CurrencyVerifier::validateCurrencyTotal(diamonds, _diamonds, CurrencyVerifier::Total::diamonds);
    diamondsUpdated.dispatch(std::exchange(_diamonds, balance), balance);
}

void BasePlayerModel::credit(const proto::Award& award) {
    const double amount = amountOf(award);
    if (amount == 0)
        return;
    if (isCurrency(award.name, CommonIdentifiers::AWARD_COINS))
        setCoins(_coins + amount);
    else if (isCurrency(award.name, CommonIdentifiers::AWARD_DIAMONDS))
        setDiamonds(_diamonds + amount);
}

bool BasePlayerModel::ensure(std::string_view currency, double price) const {
    // Unlike in credit(), case matters here, and whatever isn't the name of diamonds is priced in
    // coins.
    const bool isInDiamonds = currency == CommonIdentifiers::AWARD_DIAMONDS;
    const bool isEnough = (isInDiamonds ? _diamonds : _coins) >= price;
    if (!isEnough)
        Shared<Bus>()->tell(ShowStore{.tab = isInDiamonds ? ShowStore::DIAMONDS : ShowStore::COINS, .isShort = true});
    return isEnough;
}

} // namespace brisnel
