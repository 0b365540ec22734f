/*
 * Checks how the state of a bonus game is turned into a message and back. The tests fill a state
 * by hand or from a picker model, write it with toProto, read it with fromProto and compare, since
 * a saved game must come back as it was. Others look at the edges: a game without awards, a
 * message that lacks fields, messages that must be refused, and sums that do not fit.
 */
#include "brisnel/common/model/BonusModeStateData.h"

#include <gmock/gmock.h>

#include <limits>

using namespace brisnel;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

proto::Award award(const char* name, const char* value) {
    return {.name = name, .value = value};
}

proto::BonusModeState message(std::string_view text) {
    return proto::parse<proto::BonusModeState>(text, "bonus");
}

// The part of the machine that a message needs to be accepted. It begins with a space so that it
// can be appended to other text.
constexpr const char* machine = " slotMachineState { betLevel: 1 reelPositions { positions: 2 } }";

} // namespace

TEST(BonusStateTest, SavesAPickerGame) {
    BonusModeStateData state;
    PickerModel game;
    game.modeId = "picks";
    game.betLevel = 4;
    game.pickerLevel = 2;
    // Awards of the same name are added up at the place of the first: coins become 100 + 50 = 150
    // and stay before the diamonds.
    game.awards = {{"coins", 100}, {"diamonds", 2}, {"coins", 50}};
    BonusStateHelper::pickerStateFromModel(game, state);
    state.reelPositions = {3, 17, 0, 22, 9};
    const proto::BonusModeState saved = BonusStateHelper::toProto(state);
    EXPECT_EQ(saved, message("modeId: 'picks' modeType: PICKER slotMachineState { betLevel: 4"
                             " reelPositions { positions: [3, 17, 0, 22, 9] } } pickerState { pickerLevel: 2"
                             " awards: [{ name: 'coins' value: '150' }, { name: 'diamonds' value: '2' }] }"));

    BonusModeStateData restored;
    ASSERT_TRUE(BonusStateHelper::fromProto(restored, saved));
    EXPECT_EQ(BonusStateHelper::toProto(restored), saved);
}

TEST(BonusStateTest, FillsAPickerGameWithoutAwards) {
    BonusModeStateData state{.modeId = "picks", .reelPositions = {1}, .data = PickerModeTypeData()};
    const proto::BonusModeState saved = BonusStateHelper::toProto(state);
    // An empty list is not saved as such but filled with one placeholder worth 0, which the
    // reading below takes out again.
    EXPECT_THAT(saved.pickerState->awards, ElementsAre(award("_dummyAward_", "0")));
    ASSERT_TRUE(BonusStateHelper::fromProto(state, saved));
    EXPECT_THAT(std::get<PickerModeTypeData>(state.data).awards, IsEmpty());
}

TEST(BonusStateTest, UpdatesFreeSpinsInPlace) {
    BonusModeStateData state;
    state.data = FreeSpinModeTypeData{.remainingSpins = 8, .die1Result = 3, .die2Result = 5, .retriggersTriggered = 2};
    EXPECT_EQ(BonusStateHelper::toProto(state).freeSpinState->die2Result, 5u);
    ASSERT_TRUE(BonusStateHelper::fromProto(
        state,
        message(std::string("modeId: 'free' modeType: FREE_SPIN freeSpinState { spinsRemaining: 7 }") + machine)));
    const auto& freeSpins = std::get<FreeSpinModeTypeData>(state.data);
    EXPECT_EQ(freeSpins.remainingSpins, 7u);
    EXPECT_EQ(freeSpins.die1Result, 0u);
    EXPECT_EQ(freeSpins.retriggersTriggered, 2u);
    // A die of 0 counts as not thrown and is left out of the message.
    EXPECT_FALSE(BonusStateHelper::toProto(state).freeSpinState->die1Result.has());
}

TEST(BonusStateTest, KeepsAllThatHasBeen) {
    for (const char* text :
         {"modeId: 'free' modeType: FREE_SPIN freeSpinState { spinsRemaining: 7 die1Result: 3 die2Result: 4"
          " spinsPlayed: 5 retriggers: 2 coinsWon: 51100 }",
          "modeId: 'picks' modeType: PICKER pickerState { pickerLevel: 0 awards { name: 'coins' value: '5' } "
          "paidTries: 2 }"}) {
        const proto::BonusModeState saved = message(std::string(text) + machine);
        BonusModeStateData state;
        ASSERT_TRUE(BonusStateHelper::fromProto(state, saved));
        // Picker level 0 has to come back as well: unlike a die, it is written although it is 0.
        EXPECT_EQ(BonusStateHelper::toProto(state), saved);
    }
}

TEST(BonusStateTest, RefusesWhatIsIncomplete) {
    const std::string picks = "modeId: 'p' modeType: PICKER pickerState { pickerLevel: 1 }";
    for (const std::string& text :
         {std::string("modeId: 'p' modeType: PICKER") + machine, std::string("modeId: 'p' modeType: 7") + machine,
          std::string("modeId: 'p' modeType: FREE_SPIN pickerState { pickerLevel: 1 }") + machine,
          std::string("modeId: '' modeType: PICKER pickerState { pickerLevel: 1 }") + machine, picks,
          picks + " slotMachineState { betLevel: 1 reelPositions { } }"}) {
        BonusModeStateData state;
        EXPECT_FALSE(BonusStateHelper::fromProto(state, message(text))) << text;
    }
}

TEST(BonusStateTest, SumsAwardsUp) {
    // The coins come to 2147483647 + 5, more than a signed 32-bit number holds, and the experience
    // of 0.5 + 2 is written as a whole 2.
    const std::vector<ActualAward> won = {{"coins", 1, 2'147'483'647}, {"xp", 1, 0.5}, {"coins", 1, 5}, {"xp", 1, 2}};
    EXPECT_THAT(BonusStateHelper::generateProtoAwardsFromActualAwards(won),
                ElementsAre(award("coins", "2147483652"), award("xp", "2")));
    EXPECT_THAT(BonusStateHelper::generateProtoAwardsFromPickerAwards(
                    {{"coins", std::numeric_limits<double>::quiet_NaN()}, {"diamonds", -1e16}}),
                ElementsAre(award("coins", "0"), award("diamonds", "-999999999999999")));
}
