/*
 * Checks how a player's wallet and the verifiers treat amounts that are not numbers or lie out of
 * range. The wallet is watched through its update signal and its initialization callbacks, the
 * verifiers through their results and the names an analytics recorder collects. The reporting test
 * depends on state that lasts as long as the process.
 */
#include "AnalyticsRecorder.h"
#include "brisnel/common/ValueVerifiers.h"
#include "brisnel/common/model/BasePlayerModel.h"

#include <gmock/gmock.h>

#include <limits>

using namespace brisnel;
using testing::ElementsAre;
using testing::Pair;

namespace {

constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();
constexpr double infinity = std::numeric_limits<double>::infinity();
// One less than 1e15 and exact in a double, so 1e15 is the first whole number that has to be cut.
constexpr double most = 999'999'999'999'999;

} // namespace

TEST(WalletTest, KeepsItsBalancesWithinBounds) {
    BasePlayerModel wallet;
    std::vector<std::pair<double, double>> changes;
    wallet.coinsUpdated.add([&](double before, double after) { changes.emplace_back(before, after); });
    // Each call is signalled, even when the balance stays 500. Not-a-number keeps the former
    // balance, -1 becomes 0, and 1e15 becomes the maximum.
    for (const double coins : {500.0, 500.0, notANumber, -1.0, 1e15, 0.5})
        wallet.setCoins(coins);
    EXPECT_THAT(changes, ElementsAre(Pair(0, 500), Pair(500, 500), Pair(500, 500), Pair(500, 0), Pair(0, most),
                                     Pair(most, 0.5)));
    wallet.setDiamonds(25);
    EXPECT_EQ(wallet.diamonds(), 25);
    EXPECT_EQ(wallet.coins(), 0.5);
}

TEST(WalletTest, TellsOnceThatItIsInitialized) {
    BasePlayerModel wallet;
    std::string calls;
    wallet.whenInitialized([&] { calls += 'a'; });
    EXPECT_EQ(calls, "");
    wallet.setInitialized();
    wallet.setInitialized();
    EXPECT_EQ(calls, "a");
    // Added after the initialization, so it has to run at once instead of waiting for a call that
    // has already come.
    wallet.whenInitialized([&] { calls += 'b'; });
    EXPECT_EQ(calls, "ab");
    wallet.dispose();
    EXPECT_FALSE(wallet.isInitialized());
    EXPECT_TRUE(wallet.isDisposed());
}

TEST(ValueVerifiersTest, BoundsChanges) {
    const auto coins = [](double delta) {
        return CurrencyVerifier::validateCurrencyDelta(delta, CurrencyVerifier::Delta::coins, 0);
    };
    EXPECT_EQ(coins(-5.5), -5.5);
    EXPECT_EQ(coins(infinity), most);
    EXPECT_EQ(coins(-1e15), -most);
    EXPECT_EQ(coins(notANumber), 0);
    // The second argument stands in for a total that is not a number; if it is none either, the
    // result is 0.
    EXPECT_EQ(XPVerifier::validateXPTotal(notANumber, 40), 40);
    EXPECT_EQ(XPVerifier::validateXPTotal(notANumber, notANumber), 0);
}

// Each kind of fault is reported once in the life of the process, so one test shows it all.
TEST(ValueVerifiersTest, ReportsEachKindOnce) {
    using namespace CurrencyVerifier;
    // Nobody records yet, and this must not use up the report: error_coin_nan_3 is still expected
    // below.
    validateCurrencyDelta(notANumber, Delta::coins, 3);
    const auto analytics = platform::create<AnalyticsRecorder>();
    // Ten calls leave four names: the second round adds nothing, and the diamond change with 0 is
    // not reported at all.
    for (int i = 0; i < 2; ++i) {
        validateCurrencyDelta(notANumber, Delta::coins, 3);
        validateCurrencyDelta(notANumber, Delta::diamonds, 0);
        validateCurrencyDelta(-1e15, Delta::pickerAward, 2);
        validateCurrencyTotal(-1, 0, Total::diamonds);
        XPVerifier::validateXPTotal(1e15, 0);
    }
    EXPECT_THAT(analytics->names, ElementsAre("error_coin_nan_3", "error_picker_too_negative_2",
                                              "error_diamond_total_too_negative", "error_xp_total_too_positive"));
}
