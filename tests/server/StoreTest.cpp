/*
 * Tests what a shop sells and what it still owes. The catalogue turns offers, the highest bets and
 * a player's level into rewards for a given time, and the purchases credit orders and remember
 * what each account was shown. Configurations are written as text and parsed, and times are passed
 * in as milliseconds since 1970, so no test depends on the clock. Expected amounts follow from the
 * offer's value, times the highest bet where it says topBets, and the sale's percentage on top.
 */
#include "server/Catalogue.h"
#include "server/State.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

namespace {

using nlohmann::json;

// In milliseconds, so a day is 86'400'000. Sales are timed in hours of UTC, and a multiple of a
// day falls on midnight.
constexpr std::int64_t minute = 60'000, day = 24 * 60 * minute;

proto::RewardList coins(std::int64_t amount) {
    return {.rewards = {{.walletReward = proto::WalletReward{.amount = amount, .currencyType = "COINS"}}}};
}

proto::StoreConfig store(const char* text) {
    return proto::parse<proto::StoreConfig>(text, "");
}

} // namespace

// An order belongs to the first account that brings it: repeating it gives that account the same
// reward but no more coins, and another account gets nothing. The repeated answer also tells
// whether the wallet that was last sent already holds the coins, so the client knows whether to
// add them itself.
TEST(PurchasesTest, CreditsAnOrderOnceAndToOneAccount) {
    server::State state{{}};
    const auto buy = [&](const char* account, const char* order, const char* device = "phone") {
        return state.purchases.credit(account, order, coins(500), device);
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
    EXPECT_EQ(buy("ann", "3", "tablet"), coins(500));
    EXPECT_EQ(state.players.find("ann").coins, 1500);
    // Orders are counted by the device that first brought them, without their repetitions: "3"
    // came from the tablet, "1" and "2" from the phone.
    EXPECT_EQ(state.purchases.countElsewhere("ann", "phone"), 1u);
    EXPECT_EQ(state.purchases.countElsewhere("ann", "tablet"), 2u);
}

TEST(PurchasesTest, RemembersWhatEachPlayerWasShown) {
    server::State state{{}};
    server::Purchases& purchases = state.purchases;
    // Two highest bets make 2 * 100 = 200 coins up to level 4 and 2 * 200 = 400 from level 5 on.
    // The sale makes 300 of the 200. It starts at one o'clock, and all these times lie within the
    // first seconds of the day, so the 300 are promised before anybody could buy them.
    const auto show = [&](const char* account, std::uint32_t level, std::int64_t time) {
        purchases.onCatalogueSent(account, level,
                                  {store(R"(
            offers { id: "c" product: "shop.c" currency: "coins" value: "2 topBets" }
            sales { id: "s" currency: "coins" morePercent: 50 everyHours: 4 fromHour: 1 hours: 1 })"),
                                   {.topBets = {{.level = 1, .coins = 100}, {.level = 5, .coins = 200}}},
                                   level},
                                  time);
    };
    show("ann", 4, 1000);
    show("bob", 9, 1500);
    show("ann", 4, 2000);
    show("ann", 5, 3000);
    const auto promised = [&](const char* account, const char* promise, std::int64_t time) {
        return purchases.promised(account, {.productId = "shop.c", .promise = promise, .purchaseTime = time});
    };
    // Also what the player sees when a sale begins, and what was seen before the new level.
    for (const auto& [promise, amount] : {std::pair("coins 200", 200), {"coins 300", 300}, {"coins 400", 400}})
        EXPECT_EQ(promised("ann", promise, 5 * day), coins(amount)) << promise;
    // A promise still holds after five days but not after nine. The next two fail for other
    // reasons: 500 was shown to nobody, and 200 was shown to Ann but not to Bob, who began at
    // level 9.
    EXPECT_FALSE(promised("ann", "coins 200", 9 * day));
    EXPECT_FALSE(promised("ann", "coins 500", 5000));
    EXPECT_FALSE(promised("bob", "coins 200", 5000));
    // The level is the one of the last catalogue sent up to that time, and there is none before
    // the first. Sending it again at 2000 with the same level changes nothing.
    for (const auto& [time, level] :
         {std::pair(999, std::optional<std::uint32_t>()), {1000, 4}, {2999, 4}, {3000, 5}, {9999, 5}})
        EXPECT_EQ(purchases.levelShown("ann", time), level) << time;
}

TEST(CatalogueTest, GivesWhatItShows) {
    const proto::StoreConfig offers = store(R"(
        offers { id: "c" product: "shop.c" currency: "coins" value: "0.25 topBets" percentFree: 10 }
        offers { id: "d" product: "shop.d" currency: "diamonds" value: "20" }
        offers { id: "m" product: "shop.m" currency: "coins" value: "8400 topBets" percentFree: 60 }
        sales { id: "s" currency: "coins" morePercent: 50 everyHours: 4 fromHour: 1 hours: 1 })");
    // Level 4 still has the bet of level 1, so "shop.c" gives 0.25 * 4000 = 1000 coins, and 1500
    // in the sale.
    const proto::BrisnelConfig bets{.topBets = {{.level = 1, .coins = 4000}, {.level = 5, .coins = 10'000'000}}};
    const server::Catalogue catalogue(offers, bets, 4);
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
        // Both percentages multiply: 1.10 * 1.50 = 1.65, which is 65 percent more and not 60.
        EXPECT_EQ(sale["items"][0]["percentage_free"], 65);
    }
    EXPECT_FALSE(catalogue.rewardsOf("shop.x", day));
    // Without any highest bet, a value in topBets can't be worked out. The constructor fails
    // instead of offering zero coins.
    EXPECT_ANY_THROW(server::Catalogue(offers, {}, 4)) << "Nobody pays for nothing.";

    const server::Catalogue ofRich(offers, bets, 5);
    // 8400 * 10'000'000 no longer fits into 32 bits, and the sale adds half of it again. This
    // keeps the whole calculation at 64 bits.
    EXPECT_EQ(ofRich.document(day)["purchasableItems"]["items"][2]["rewards"][0]["value"], 84'000'000'000);
    EXPECT_EQ(ofRich.rewardsOf("shop.m", day + 60 * minute), coins(126'000'000'000));
}

TEST(CatalogueTest, HasOneSaleOfACurrencyAtATime) {
    // In the middle of the first one, the second takes over for two hours.
    const proto::StoreConfig offers = store(R"(
        offers { id: "c" product: "shop.c" currency: "coins" value: "1000" }
        sales { id: "more" currency: "coins" morePercent: 50 everyHours: 168 fromHour: 3 hours: 2 }
        sales { id: "some" currency: "coins" morePercent: 25 everyHours: 24 fromHour: 1 hours: 6 })");
    const server::Catalogue catalogue(offers, {.topBets = {{.level = 1, .coins = 100}}}, 1);
    struct Case {
        int hour;
        std::int64_t coins;
        std::vector<std::string> sales;
    };
    // "more" interrupts "some", so before it both are shown cut to fit: 01-03, then 03-05. While
    // it runs, the rest of the other follows as 05-07. Once it is over, "some" has its full hours
    // again, although it was interrupted. "more" is then a week away, so the second place goes to
    // another "some".
    for (const Case& expected : {Case{0, 1000, {"some 01-03", "more 03-05"}},
                                 {2, 1250, {"some 01-03", "more 03-05"}},
                                 {3, 1500, {"more 03-05", "some 05-07"}},
                                 {5, 1250, {"some 01-07", "some 01-07"}},
                                 {7, 1000, {"some 01-07", "some 01-07"}}}) {
        const std::int64_t time = expected.hour * 60 * minute + minute;
        EXPECT_EQ(catalogue.rewardsOf("shop.c", time), coins(expected.coins)) << expected.hour;
        std::vector<std::string> sales;
        const json document = catalogue.document(time);
        for (const json& sale : document["sales"]) {
            // Takes the two digits of the hour, as in the 01 of 1970-01-02T01:00:00Z. The day is
            // dropped, so sales of different days can look alike in the expected list.
            const auto hour = [&](const char* date) { return sale[date].get<std::string>().substr(11, 2); };
            // The document has the later sale first. Inserting at the front turns that round, so
            // the expected lists read in order of time.
            sales.insert(sales.begin(),
                         fmt::format("{} {}-{}", sale["id"].get<std::string>(), hour("startDate"), hour("endDate")));
        }
        EXPECT_EQ(sales, expected.sales) << expected.hour;
    }
}
