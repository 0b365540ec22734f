#pragma once

#include "brisnel/common/model/BaseModel.h"
#include "platform/context/Injector.h"
#include "proto/Award.h"

namespace brisnel {

/// The player's wallet. It follows the changes that the SaveDeltaHelper records; only what comes earlier or later than
/// its change is set here. A balance stays between 0 and CurrencyVerifier::MAX_CURRENCY, so test whether there is
/// enough before you take something.
class BasePlayerModel : public Described<BasePlayerModel, BaseModel> {
public:
    /// In hundredths of a coin.
    double coins() const { return _coins; }
    void setCoins(double coins);
    double diamonds() const { return _diamonds; }
    void setDiamonds(double diamonds);
    /// Adds coins or diamonds, whose names come in either case. Other awards don't belong into the wallet.
    void credit(const proto::Award& award);
    /// Whether there is enough coins or diamonds for a price. If not, leads to the store, which says what is missing.
    bool ensure(std::string_view currency, double price) const;

    /// Carry the old and the new balance, whenever one is set.
    Signal<double, double> coinsUpdated;
    Signal<double, double> diamondsUpdated;

private:
    double _coins = 0;
    double _diamonds = 0;
};

} // namespace brisnel
