#include "brisnel/common/model/BasePlayerModel.h"

#include "brisnel/common/ValueVerifiers.h"

namespace brisnel {

void BasePlayerModel::setCoins(double coins) {
    const double balance = CurrencyVerifier::validateCurrencyTotal(coins, _coins, CurrencyVerifier::Total::coins);
    coinsUpdated.dispatch(std::exchange(_coins, balance), balance);
}

void BasePlayerModel::setDiamonds(double diamonds) {
    const double balance =
        CurrencyVerifier::validateCurrencyTotal(diamonds, _diamonds, CurrencyVerifier::Total::diamonds);
    diamondsUpdated.dispatch(std::exchange(_diamonds, balance), balance);
}

} // namespace brisnel
