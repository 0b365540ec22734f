#pragma once

#include "platform/core/Class.h"

namespace brisnel {

/// The player's wallet.
class BasePlayerModel : public platform::Described<BasePlayerModel, platform::Object> {
public:
    /// In hundredths of a coin.
    double coins() const { return _coins; }
    void setCoins(double coins) { _coins = coins; }

private:
    double _coins = 0;
};

} // namespace brisnel
