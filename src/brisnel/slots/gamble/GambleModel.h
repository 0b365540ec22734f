#pragma once

#include "platform/core/Class.h"
#include "proto/Gamble.h"

namespace brisnel {

/// One gamble: what is at stake, and the rounds that can be played for it. Amounts are hundredths of a coin.
class GambleModel : public Described<GambleModel, Object> {
public:
    using GambleType = proto::GamblePick::GambleType;

    /// How risky the gamble is for this player decides on its chances. Throws when the configuration has none for it.
    GambleModel(std::shared_ptr<const proto::GambleConfig> config, double win, double totalCoins);

    /// What the player would get now.
    double visualCoinsWin() const { return _visualCoinsWin; }
    double amountFor(GambleType chest) const { return _visualCoinsWin * factorOf(chest); }
    /// What all rounds together have brought or cost.
    double accumulatedCoinsBalance() const { return _accumulatedCoinsBalance; }

    std::size_t currentRound() const { return _currentRound; }
    bool hasNextRound() const { return _currentRound < _selectedBucket.rounds.size(); }
    /// Plays the next round: multiplies what is at stake, or loses it. The result has the pick, and what that changes.
    proto::GambleResult evaluateResult(GambleType chest);

private:
    static double factorOf(GambleType chest) { return chest == proto::GamblePick::PICK_2 ? 2 : 4; }

    std::shared_ptr<const proto::GambleConfig> _config;
    double _visualCoinsWin;
    double _accumulatedCoinsBalance = 0;
    const proto::BucketConfig& _selectedBucket;
    std::size_t _currentRound = 0;
};

} // namespace brisnel
