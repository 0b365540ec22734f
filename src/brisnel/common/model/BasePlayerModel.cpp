#include "brisnel/common/model/BasePlayerModel.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"

#include <algorithm>
#include <cctype>

namespace brisnel {
namespace {

bool isCurrency(std::string_view name, std::string_view currency) {
    return std::ranges::equal(name, currency, {}, [](unsigned char letter) { return std::tolower(letter); });
}

} // namespace

void BasePlayerModel::setCoins(double coins) {
    const double balance = CurrencyVerifier::validateCurrencyTotal(coins, _coins, CurrencyVerifier::Total::coins);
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

} // namespace brisnel
