#include "brisnel/save/SaveDeltaHelper.h"

#include "brisnel/save/FakeSaves.h"
#include "proto/SaveChange.h"

#include <gtest/gtest.h>

using namespace brisnel;

namespace {

class SaveDeltaHelperTest : public testing::Test {
protected:
    std::shared_ptr<FakeSaves> saves = platform::create<FakeSaves>();
    std::shared_ptr<BasePlayerModel> wallet = platform::create<BasePlayerModel>();
    std::shared_ptr<SaveDeltaHelper> helper = platform::create<SaveDeltaHelper>(saves, wallet);
};

} // namespace

TEST_F(SaveDeltaHelperTest, HasTheWalletFollow) {
    const proto::Awards awards{{.name = "COINS", .value = "50"}, proto::xp(3), proto::diamonds(-4)};
    struct Case {
        proto::Change change;
        double coins;
        double diamonds;
    };
    for (const Case& expected : std::initializer_list<Case>{
             {proto::Change(proto::AwardUserChange{.awards = awards}), 50, -4},
             {proto::Change(proto::LevelUpChange{.coinsToAward = 70, .diamondsToAward = 1}), 70, 1},
             {proto::Change(proto::FreeSpinDiceRollChange{.diamondCost = 2}), 0, -2},
             {proto::Change(proto::PickerBonusPickChange{.awards = awards}), 0, 0},
             {proto::Change(proto::ExitBonusModeChange{.commitAward = true, .awards = awards}), 50, -4},
             {proto::Change(proto::ExitBonusModeChange{.commitAward = false, .awards = awards}), 0, 0},
             {proto::Change(proto::SuiteUnlockChange{}), 0, 0},
         }) {
        for (const auto payment : {SaveDeltaHelper::Payment::now, SaveDeltaHelper::Payment::apart}) {
            wallet->setCoins(1000);
            wallet->setDiamonds(100);
            helper->record(expected.change, payment);
            const bool isNow = payment == SaveDeltaHelper::Payment::now;
            EXPECT_EQ(wallet->coins() - 1000, isNow ? expected.coins : 0) << proto::print(saves->changes.back());
            EXPECT_EQ(wallet->diamonds() - 100, isNow ? expected.diamonds : 0) << proto::print(saves->changes.back());
        }
    }
}

TEST_F(SaveDeltaHelperTest, GivesNoTwoChangesTheSameTime) {
    for (int i = 0; i < 3; ++i)
        helper->record(proto::CollectiblesChange{});
    for (std::size_t i = 1; i < 3; ++i)
        EXPECT_GT(*saves->changes[i].timestamp, *saves->changes[i - 1].timestamp);
}
