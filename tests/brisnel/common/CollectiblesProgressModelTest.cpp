/*
 * Feeds progress messages and set requirements to a collectibles model and checks its counts,
 * prices and signals. Requirements are passed in with each call, while the model keeps what the
 * player owns. Filling up a set with maxOutCollectibles() and handing it in with
 * updateCollectiblesPostTrading() change those counts.
 */
#include "brisnel/common/model/CollectiblesProgressModel.h"

#include <gmock/gmock.h>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

proto::CollectiblesSetConfig set(std::string_view text) {
    return proto::parse<proto::CollectiblesSetConfig>(text, "set");
}

class CollectiblesProgressModelTest : public testing::Test {
protected:
    CollectiblesProgressModelTest() {
        model.totalLuckyPacksUpdated.add([this](std::uint32_t total) { totals.push_back(total); });
    }

    void read(std::string_view text) {
        model.readFromMessage(proto::parse<proto::CollectiblesProgress>(text, "progress"));
    }

    CollectiblesProgressModel model;
    std::vector<std::uint32_t> totals;
};

} // namespace

TEST_F(CollectiblesProgressModelTest, CountsLuckyPacks) {
    read("slotStatus: [{ slotId: 's1' unopenedPacks: 3 timesCollected: 2 }, { slotId: 's2' unopenedPacks: 1 }]");
    model.addLuckyPacks("s3", 2);
    model.addLuckyPacks("s2", -1);
    // s2 has no pack left, so this takes nothing; the total is still sent again, which makes the
    // second 5.
    model.addLuckyPacks("s2", -1);
    EXPECT_THAT(totals, ElementsAre(4, 6, 5, 5));
    EXPECT_EQ(model.getCollectibleSlotProgress("s1").timesCollected, 2u);
    std::vector<std::string> slots;
    for (const CollectibleSlotProgressModel& slot : model.getNextLuckyPackSlots())
        slots.push_back(slot.slotId);
    EXPECT_THAT(slots, ElementsAre("s1", "s3"));
}

TEST_F(CollectiblesProgressModelTest, CompletesAndTradesInASet) {
    // The later entry for the same item replaces the earlier one, so there are 5 of a, not 9 or
    // 14.
    read("items: [{ itemId: 'a' count: 9 }, { itemId: 'a' count: 5 }]");
    const auto wanted = set("costToComplete: 50 reqs: [{ collectibleId: 'a' count: 2 weight: 1 },"
                            "{ collectibleId: 'b' count: 1 weight: 3 }]");
    EXPECT_FALSE(model.isCollectiblesSetComplete(wanted));
    // A requirement weighs count * weight: 2 for a and 3 for b. Just b is missing, so the price is
    // 50 * 3 / 5 = 30.
    EXPECT_EQ(model.calculateProratedCostToComplete(wanted), 30);
    EXPECT_THAT(model.maxOutCollectibles(wanted), ElementsAre(proto::Award{.name = "b", .value = "1"}));
    EXPECT_TRUE(model.isCollectiblesSetComplete(wanted));
    EXPECT_EQ(model.calculateProratedCostToComplete(wanted), 0);
    model.updateCollectiblesPostTrading(wanted);
    // The set takes its 2 of a from the 5, and the one b that was just added.
    EXPECT_EQ(model.getCollectibleCount("a"), 3u);
    EXPECT_EQ(model.getCollectibleCount("b"), 0u);
    EXPECT_EQ(model.updateCollectibleItem("b", -1), 0u);
}

TEST_F(CollectiblesProgressModelTest, RoundsThePriceOfTheRestAsEver) {
    model.updateCollectibleItem("a", 15);
    // With 15 of 22 there, 7 are missing, and 22 * 7 / 22 is exactly 7. The price to keep is 8 all
    // the same, so an exact calculation would fail here.
    EXPECT_EQ(model.calculateProratedCostToComplete(
                  set("costToComplete: 22 reqs { collectibleId: 'a' count: 22 weight: 1 }")),
              8);
    EXPECT_EQ(model.calculateProratedCostToComplete(set("costToComplete: 5")), 0) << "There is nothing to complete";
    // With no weights to divide by, the missing item costs the full price.
    EXPECT_EQ(model.calculateProratedCostToComplete(set("costToComplete: 5 reqs { collectibleId: 'b' count: 1 }")), 5)
        << "Items without weight";
    EXPECT_TRUE(model.isCollectiblesSetComplete(set("")));
    EXPECT_THAT(model.maxOutCollectibles(set("")), IsEmpty());
}
