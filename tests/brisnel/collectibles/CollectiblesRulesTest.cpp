/*
 * Checks the rules of the collectibles without a running game: which cards a pack deals, which set
 * is next, what a set pays, and which change is saved for a pack or a trade. The fixture loads one
 * small configuration whose lists are out of order or hold duplicates on purpose of each rule, and
 * the tests ask the model about it at chosen levels. The last two tests need no model and look
 * only at the change that is generated.
 */
#include "brisnel/collectibles/CollectiblesChanges.h"
#include "brisnel/collectibles/CollectiblesUIConfigModel.h"
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"
#include "proto/SaveChange.h"

#include <gmock/gmock.h>

#include <map>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class CollectiblesRulesTest : public testing::Test {
protected:
    CollectiblesRulesTest() {
        // The generator is shared, so the fixed seed makes the draws repeatable whatever ran
        // before.
        RandomNumberGeneratorUtil::generator().setSeed(0, 1);
        model.initWithConfig(
            std::make_shared<proto::CollectiblesConfig>(proto::parse<proto::CollectiblesConfig>(R"(
                slotConfigs {
                  slotId: "orchard" packConfigs: [{ cardType: [BRONZE, GOLD, RANDOM] weight: 1 }, { weight: 0 }]
                  awards: [{ cardId: "pear" weights: [{ level: 10 weight: 0 }, { level: 1 weight: 3 }] },
                    { cardId: "plum" weights { level: 10 weight: 1 } }, { cardId: "crown" weights { level: 5 weight: 1 } }]
                  setConfig: [{ level: 0 costToComplete: 1 }, { level: 2 costToComplete: 2 }, { level: 1 costToComplete: 3 }]
                }
                slotConfigs { slotId: "creek" setConfig { level: 1 } }
                cardConfigs: [{ cardId: "pear" cardType: GOLD }, { cardId: "pear" cardType: BRONZE },
                  { cardId: "plum" cardType: BRONZE }, { cardId: "crown" cardType: GOLD }])",
                                                                                                "collections")),
            std::make_shared<proto::BrisnelConfig>(proto::parse<proto::BrisnelConfig>(
                "topBets: [{ level: 1 coins: 4000 }, { level: 5 coins: 8000 }, { level: 9 coins: 12000 }]",
                "catalogue")));
    }

    std::string draw(std::uint32_t level) {
        std::string cards;
        for (const proto::CollectiblesCardConfig& card : model.getRandomPack("orchard", level))
            cards += *card.cardId + ' ';
        return cards;
    }
    std::uint32_t costOfSet(std::uint32_t timesCollected) {
        // The result is used without a check. The orchard has a set for level 0, so there is one
        // for any count; the creek has none for 0 and must not be asked this way.
        return model.getSet("orchard", timesCollected)->costToComplete;
    }

    CollectiblesConfigModel model;
};

proto::CollectiblesCardConfig cardOf(const char* name, const char* value) {
    return {.award = proto::Award{.name = name, .value = value}};
}

} // namespace

TEST_F(CollectiblesRulesTest, DealsCardsOfTheRightTypeAtTheirWeights) {
    std::map<std::string, int> packs;
    // At level 9 the bronze card can only be pear, as plum begins at 10 and the later of pear's
    // two card entries makes it bronze. The golden card is crown. The random one is pear or crown
    // at 3 to 1, which makes two kinds of pack and about 400 * 3 / 4 = 300 of the first.
    for (int pack = 0; pack < 400; ++pack)
        ++packs[draw(9)];
    EXPECT_EQ(packs.size(), 2);
    EXPECT_NEAR(packs["pear crown pear "], 300, 30);
    // At level 10 pear's weight becomes 0, which leaves plum as the only bronze card.
    EXPECT_THAT(draw(10), testing::StartsWith("plum crown "));
}

TEST_F(CollectiblesRulesTest, KnowsWhichPacksCanBeOpened) {
    // Crown, the only golden card, begins at level 5. One card type that cannot be filled is
    // enough to make the whole pack impossible.
    EXPECT_TRUE(model.hasPacks("orchard", 5));
    EXPECT_FALSE(model.hasPacks("orchard", 4)) << "There is no golden card yet";
    EXPECT_THROW(model.getRandomPack("orchard", 4), std::exception);
    EXPECT_FALSE(model.hasPacks("creek", 50));
    EXPECT_FALSE(model.hasPacks("moon", 50));
}

TEST_F(CollectiblesRulesTest, HasASetForEachTime) {
    EXPECT_EQ(costOfSet(0), 1);
    EXPECT_EQ(costOfSet(1), 1) << "The search ends at the first set that is too high";
    // With 5 no entry is too high, so the search runs to the end and the last entry wins, cost 3,
    // although its level is 1 and the one before it has 2.
    EXPECT_EQ(costOfSet(5), 3);
    EXPECT_EQ(model.getSet("creek", 0), nullptr);
}

TEST_F(CollectiblesRulesTest, GivesForASetWhatThePlayersLevelIsWorth) {
    const auto set = proto::parse<proto::CollectiblesSetConfig>(
        "award: [{ name: 'coins' value: '1.5 topBets' }, { name: 'diamonds' value: '3' }]", "set");
    // The bet is that of the highest entry the level has reached: level 4 has 4000 and gets 1.5 *
    // 4000 = 6000, level 5 gets 1.5 * 8000, and level 50 stays at the last entry with 1.5 * 12000.
    // The diamonds do not depend on the level.
    for (const auto& [level, coins] : {std::pair(4, 6000), {5, 12'000}, {50, 18'000}})
        EXPECT_THAT(model.awardOf(set, level), ElementsAre(proto::coins(coins), proto::diamonds(3))) << level;
}

TEST(CollectiblesChanges, AddUpWhatAPackGives) {
    const auto change =
        generateOpenPackData("s1", {cardOf("coins", "300"), cardOf("collectible", "a"), cardOf("coins", "5000000000"),
                                    cardOf("collectible", "a"), cardOf("free_spins", "3"), cardOf("diamonds", "2.9")});
    // Coins are added up beyond 32 bits, and 2.9 diamonds count as 2. The free spins appear in
    // none of the lists checked here.
    EXPECT_THAT(change.walletDeltas, ElementsAre(proto::coins(5'000'000'300), proto::diamonds(2)));
    EXPECT_THAT(change.collectibleItemAwardDeltas, ElementsAre(proto::Award{.name = "a", .value = "2"}));
    EXPECT_THAT(change.luckyPackDeltas, ElementsAre(proto::Award{.name = "s1", .value = "-1"}));
    EXPECT_THAT(change.telemetry, IsEmpty());
}

TEST(CollectiblesChanges, TakeWhatASetAsksFor) {
    const auto change = generateTradeInData(
        "s1", proto::parse<proto::CollectiblesSetConfig>(
                  "reqs: [{ collectibleId: 'b' count: 2 }, { collectibleId: 'a' count: 1 }]"
                  "award: [{ name: 'xp' value: '7' }, { name: 'diamonds' value: '5' }, { name: 'coins' value: '100' }]",
                  "set"));
    // What is asked for is taken away in the order of the requirements, while the wallet's list
    // has an order of its own: the set names xp first, and it comes out last.
    EXPECT_THAT(change.collectibleItemAwardDeltas,
                ElementsAre(proto::Award{.name = "b", .value = "-2"}, proto::Award{.name = "a", .value = "-1"}));
    EXPECT_THAT(change.walletDeltas, ElementsAre(proto::coins(100), proto::diamonds(5), proto::xp(7)));
    EXPECT_EQ(*change.collectedSlotId, "s1");
}
