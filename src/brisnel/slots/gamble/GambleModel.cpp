/*
 * Holds the chances and amounts of one gamble. The size of the win relative to the player's coins
 * selects a bucket, whose rounds are then played in order by evaluateResult.
 */
#include "brisnel/slots/gamble/GambleModel.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "platform/runtime/Error.h"

#include <algorithm>

namespace brisnel {
namespace {

const proto::BucketConfig& selectBucket(const proto::GambleConfig& config, double ratio) {
    const auto found = std::ranges::find_if(config.buckets, [ratio](const proto::BucketConfig& bucket) {
        // The lower bound is excluded and the upper included, so with buckets 0 to 5 and 5 to 10,
        // a ratio of 5 falls into the first. A win of 50 against 1000 coins has this ratio.
        return bucket.min < ratio && ratio <= bucket.max;
    });
    if (found == config.buckets.end())
        throw Error("Could not find a valid bucket for ratio " + std::to_string(ratio));
    return *found;
}

} // namespace

GambleModel::GambleModel(std::shared_ptr<const proto::GambleConfig> config, double win, double totalCoins)
    : _config(std::move(config)), _visualCoinsWin(win),
      _selectedBucket(selectBucket(*_config, win / totalCoins * 100)) {}

proto::GambleResult GambleModel::evaluateResult(GambleType chest) {
    constexpr int percent = 100, errorId = 1;
    const auto drawn = static_cast<std::uint32_t>(RandomNumberGeneratorUtil::getNextInt(percent));
    if (!hasNextRound())
        throw Error("Trying to play too many rounds");
    const proto::RoundConfig& round = _selectedBucket.rounds[_currentRound++];
    // With a chance of 45, draws from 0 to 44 win and 45 loses.
    const bool isWin = drawn < (chest == proto::GamblePick::PICK_2 ? round.pick2 : round.pick4);
    // amountFor is evaluated before the exchange, so it still sees the old win. After a loss the
    // win is 0 and the delta is the whole amount, negative.
    const double before = std::exchange(_visualCoinsWin, isWin ? amountFor(chest) : 0);
    const double delta =
        CurrencyVerifier::validateCurrencyDelta(_visualCoinsWin - before, CurrencyVerifier::Delta::coins, errorId);
    _accumulatedCoinsBalance += delta;
    return {.picks = {{.val = drawn, .type = chest}}, .award = toAward(CommonIdentifiers::AWARD_COINS, delta)};
}

} // namespace brisnel
