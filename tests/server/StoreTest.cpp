#include "server/Catalogue.h"
#include "server/State.h"

#include <gmock/gmock.h>

namespace {

using nlohmann::json;

constexpr std::int64_t minute = 60'000, day = 24 * 60 * minute;

proto::RewardList coins(int amount) {
    return {.rewards = {{.walletReward = proto::WalletReward{.amount = amount, .currencyType = "COINS"}}}};
}

} // namespace

TEST(PurchasesTest, CreditsAnOrderOnceAndToOneAccount) {
    server::State state{{}};
    const auto buy = [&](const char* account, const char* order) {
        return state.purchases.credit(account, order, coins(500));
    };
    auto inWallet = coins(500), notYet = coins(500);
    inWallet.isInWallet = true;
    notYet.isInWallet = false;
    EXPECT_EQ(buy("ann", "1"), coins(500));
    // The client has never heard the answer.
    EXPECT_EQ(buy("ann", "1"), notYet);
    EXPECT_EQ(buy("bob", "1"), std::nullopt);
    EXPECT_EQ(buy("ann", "2"), coins(500));
    EXPECT_EQ(state.players.find("ann").coins, 1000);
    EXPECT_EQ(state.players.find("bob").coins, 0);

    // What a wallet has when the client loads it is not added there again.
    state.purchases.onWalletSent("ann");
    EXPECT_EQ(buy("ann", "1"), inWallet);
    EXPECT_EQ(buy("ann", "3"), coins(500));
    EXPECT_EQ(state.players.find("ann").coins, 1500);
}

TEST(CatalogueTest, GivesWhatItShows) {
    const server::Catalogue catalogue(json::parse(R"({
        "offers": [{"id": "c", "product": "shop.c", "currency": "coins", "amount": 1000, "percentFree": 10},
                   {"id": "d", "product": "shop.d", "currency": "diamonds", "amount": 20, "percentFree": 0}],
        "sales": [{"id": "s", "currency": "coins", "morePercent": 50, "everyHours": 4, "fromHour": 1, "hours": 1}]})"));
    struct Case {
        double minutes;
        int coins;
        const char* saleStart;
    };
    // Who chooses at the very end of the sale still gets what it gives.
    for (const Case& expected : {Case{59, 1000, "1970-01-02T01:00:00Z"},
                                 {60, 1500, "1970-01-02T01:00:00Z"},
                                 {120.1, 1500, "1970-01-02T05:00:00Z"},
                                 {120.2, 1000, "1970-01-02T05:00:00Z"}}) {
        const std::int64_t time = day + std::llround(expected.minutes * minute);
        EXPECT_EQ(catalogue.rewardsOf("shop.c", time), coins(expected.coins)) << expected.minutes;
        EXPECT_EQ(catalogue.rewardsOf("shop.d", time)->rewards[0].walletReward->amount, 20);
        const json sale = catalogue.document(time)["sales"][0];
        EXPECT_EQ(sale["startDate"], expected.saleStart);
        EXPECT_EQ(sale["items"][0]["rewards"][0]["value"], 1500);
        EXPECT_EQ(sale["items"][0]["percentage_free"], 65);
    }
    EXPECT_FALSE(catalogue.rewardsOf("shop.x", day));
}
