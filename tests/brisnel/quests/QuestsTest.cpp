/*
 * Checks how quests move, how their rewards are given and how failed ones are told. Game events
 * fill the shared facts, an evaluation compares them with the conditions of the quests in
 * progress, and FakeQuests writes down each step or claim. take() hands that over and empties the
 * list, so an expectation sees only what came since the last. Rewards go another way: an event
 * pays them into the wallet and the saves. Amounts of coins are in hundredths.
 */
#include "Allocations.h"
#include "brisnel/FeatureFixture.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/QuestEvents.h"
#include "brisnel/common/events/TimedBonusEvents.h"
#include "brisnel/common/killswitch/KillSwitchService.h"
#include "brisnel/common/model/QuestsConditionsModel.h"
#include "brisnel/login/IGoogleGamesService.h"
#include "sorbel/core/ServerTime.h"
#include "sorbel/game/GameEvents.h"

#include <gmock/gmock.h>

using namespace brisnel;
using sorbel::Milestone;
using sorbel::Quest;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr double day = 86'400'000;

class FakeQuests : public platform::Described<FakeQuests, platform::Object, IQuestsService> {
public:
    void showQuests() override {}
    void claimMilestone(const std::string& questId, const std::string&) override { told.push_back("claim " + questId); }
    void incrementMilestone(const std::string& eventId, double progress) override {
        told.push_back(fmt::format("{} {}", eventId, progress));
    }
    std::vector<std::string> take() { return std::exchange(told, {}); }

    std::vector<std::string> told;
};

std::shared_ptr<const Quest> makeQuest(const std::string& id, const std::string& rewardData) {
    Quest quest{.questId = id, .name = "Name of " + id, .description = "What to do", .currentMilestone = Milestone()};
    // Steps are reported by event. As the event has the quest's id here, the texts in told name
    // the quest.
    quest.currentMilestone->eventId = id;
    quest.currentMilestone->setRewardData(rewardData);
    return std::make_shared<const Quest>(quest);
}

class QuestsTest : public FeatureFixture {
protected:
    QuestsTest() {
        injector().mapValue<IQuestsService>(service);
        setUp<QuestsSetupCommand>();
    }

    /// What moves when a quest has these conditions, written as "type value".
    std::vector<std::string> evaluate(const std::vector<std::string>& conditions, const std::string& counted = "spin") {
        std::string list;
        for (const std::string& condition : conditions) {
            // Only the first blank divides: slot s1g1m1 becomes type slot and value s1g1m1.
            // Without a blank, as in spin, the whole text is the type and the value is empty.
            const std::size_t blank = condition.find(' ');
            list +=
                fmt::format(R"({}{{"type":"{}","value":"{}"}})", list.empty() ? "" : ",", condition.substr(0, blank),
                            blank == std::string::npos ? "" : condition.substr(blank + 1));
        }
        facts.questsInProgress = {
            makeQuest("q", fmt::format(R"({{"conditions":[{}],"updateCondition":"{}"}})", list, counted))};
        bus().tell(EvaluateQuestProgress{});
        return service->take();
    }
    struct Wanted {
        const char* quest;
        const char* condition;
        const char* value;
    };
    void follow(std::initializer_list<Wanted> all) {
        facts.questsInProgress.clear();
        for (const Wanted& wanted : all)
            facts.questsInProgress.push_back(
                makeQuest(wanted.quest,
                          fmt::format(R"({{"conditions":[{{"type":"{0}","value":"{1}"}}],"updateCondition":"{0}"}})",
                                      wanted.condition, wanted.value)));
    }
    /// A spin at a bet of 10 coins that wins on these lines.
    void startSpin(const MachineMode& machine, const std::vector<std::span<const ActualAward>>& lines = {}) {
        // The wins only point to the awards, so the caller's arrays must live until the spin's
        // events are through.
        const auto result = std::make_shared<Result>();
        for (const auto& awards : lines)
            result->wins.push_back({.awards = awards});
        SpinStarted started{.machine = machine, .cost = {.bet = 1000}};
        started.awards.setResult(result);
        bus().tell(started);
    }
    void spin(const MachineMode& machine, const std::vector<std::span<const ActualAward>>& lines) {
        startSpin(machine, lines);
        bus().tell(SpinSequenceEnded{.machine = machine});
    }
    void give(const std::string& rewards) {
        const auto quest = makeQuest("q", fmt::format(R"({{"rewards":[{}]}})", rewards));
        facts.questsWithPendingRewards = {quest};
        bus().tell(GiveQuestReward{quest});
        EXPECT_THAT(facts.questsWithPendingRewards, IsEmpty());
    }
    std::shared_ptr<const Quest> makeFailed(const std::string& id, double endedMsAgo, const char* data = "") {
        Quest quest = *makeQuest(id, data);
        quest.state = Quest::State::FAILED;
        quest.endTimestamp = sorbel::ServerTime::instance().time() - endedMsAgo;
        return std::make_shared<const Quest>(quest);
    }

    // The second name is the mode: the base game has the machine's own id, and the free spins
    // append to it.
    const MachineMode cherries{"s1g1m1", "s1g1m1"};
    const std::shared_ptr<FakeQuests> service = platform::create<FakeQuests>();
    QuestsConditionsModel& facts = get<QuestsConditionsModel>();
    BasePlayerModel& wallet = get<BasePlayerModel>();
    PlayerStatsModel& stats = get<PlayerStatsModel>();
};

} // namespace

TEST_F(QuestsTest, AQuestMovesWhenAllItsConditionsHold) {
    struct Case {
        std::vector<std::string> conditions;
        bool isMet;
    };
    // The facts below decide each case. The slot matches in part, so g1 and s1g1m1 both fit
    // s1g1m1_freespins. Amounts are lower bounds: 5000 earned meets 5000 and not 5001, and no
    // value at all asks for no amount. A rank of 3 meets 3 but not 2. A value that is no number
    // and an unknown type such as juggle hold the quest back.
    for (const Case& tried : {Case{{}, true},
                              {{"slot s1g1m1"}, true},
                              {{"slot g1"}, true},
                              {{"slot s1g2m1"}, false},
                              {{"slot s1g1m1", "spin", "earn_xp"}, true},
                              {{"spin", "minigame irmb"}, false},
                              {{"win_coins 5000"}, true},
                              {{"win_coins 5001"}, false},
                              {{"win_coins abc"}, false},
                              {{"win_coins"}, true},
                              {{"payline_simultaneous_win 2", "win_streak 3"}, true},
                              {{"payline_simultaneous_win 3"}, false},
                              {{"collection_trade all"}, false},
                              {{"collection_complete all", "collection_complete s1g3m1"}, true},
                              {{"quest_completed first"}, true},
                              {{"quest_completed second"}, false},
                              {{"tournament_rank 3", "tournament_participation", "tournament_name dash"}, true},
                              {{"tournament_rank 2"}, false},
                              {{"juggle 3"}, false}}) {
        // Set again for each case, since an evaluation uses up what counts once.
        facts.slotName = "s1g1m1_freespins";
        facts.startSpin();
        facts.earnXp = 20;
        facts.coinsEarned = 5000;
        facts.simultaneousPaylineWins = 2;
        facts.winStreak = 3;
        facts.collectionComplete = "s1g3m1";
        facts.tournamentName = "dash";
        facts.tournamentRank = 3;
        facts.questsWithPendingRewards = {makeQuest("first", "")};
        EXPECT_EQ(evaluate(tried.conditions).size(), tried.isMet) << fmt::to_string(fmt::join(tried.conditions, ", "));
    }
    // What counted once is forgotten; where the player is, and the streak, stay.
    EXPECT_THAT(evaluate({"earn_xp"}), IsEmpty());
    EXPECT_THAT(evaluate({"tournament_rank 3"}), IsEmpty());
    EXPECT_THAT(evaluate({"slot s1g1m1", "spin", "win_streak 3"}), ElementsAre("q 1"));
}

TEST_F(QuestsTest, OnlyCoinsAreAWin) {
    const ActualAward stars[] = {{.awardId = "free_spins", .delta = 3}}, coins[] = {{.awardId = "coins", .delta = 50}};
    follow({{"wins", "payline_simultaneous_win", "1"}, {"doubles", "payline_simultaneous_win", "2"}});
    // The first spin has two lines with coins and moves both quests. The second has one, which is
    // enough for wins alone. The stars of the third move nothing and end the streak.
    for (const auto& lines : {std::vector<std::span<const ActualAward>>{coins, stars, coins}, {coins}, {stars}})
        spin(cherries, lines);
    EXPECT_THAT(service->take(), ElementsAre("wins 1", "doubles 1", "wins 1"));
    EXPECT_EQ(*facts.winStreak, 0);
}

/// The screen of the free spins is there before the machine's goes.
TEST_F(QuestsTest, EachSpinCountsOnceWhetherItWasPaidOrFree) {
    const ActualAward much[] = {{.awardId = "coins", .delta = 100'000}};
    const MachineMode freeCherries{"s1g1m1", "s1g1m1_freespins"};
    follow(
        {{"spins", "spin", ""}, {"big", "win_big", ""}, {"free", "minigame", "freespins"}, {"row", "win_streak", "1"}});
    bus().tell(MachineEntered{.machine = cherries});
    startSpin(cherries);
    bus().tell(SpinStopped{cherries});
    bus().tell(SpinSequenceEnded{.machine = cherries});
    EXPECT_THAT(service->take(), ElementsAre("spins 1"));

    stats.getSlot("s1g1m1")->bonusModeState =
        std::make_shared<BonusModeStateData>(BonusModeStateData{.data = FreeSpinModeTypeData{.remainingSpins = 2}});
    // This spin leads to the free spins. Their machine is entered before the spin's own sequence
    // ends, and the machine it began on is left last, yet it counts once.
    startSpin(cherries);
    bus().tell(MachineEntered{.machine = freeCherries});
    bus().tell(SpinSequenceEnded{.machine = cherries});
    bus().tell(MachineLeft{cherries});
    EXPECT_THAT(service->take(), ElementsAre("spins 1"));
    // A win of 100 times the bet is big. Of the two free spins only this first one moves free,
    // which counts the game and not its spins.
    spin(freeCherries, {much});
    EXPECT_THAT(service->take(), ElementsAre("spins 1", "big 1", "free 1", "row 1"));
    spin(freeCherries, {});
    EXPECT_THAT(service->take(), ElementsAre("spins 1"));

    // What else is evaluated is no spin, also while the reels turn.
    spin(cherries, {much});
    service->take();
    startSpin(cherries);
    // The end of a bonus game must leave the running spin alone. That one is counted when the
    // machine is left before its sequence ends.
    bus().tell(BonusGameEnded{.coinsEarned = 500});
    EXPECT_THAT(service->take(), IsEmpty());
    bus().tell(MachineLeft{cherries});
    EXPECT_THAT(service->take(), ElementsAre("spins 1"));
}

TEST_F(QuestsTest, AQuestMovesByWhatItCounts) {
    for (const auto& [counted, told] :
         {std::pair("win_coins", "q 2"), {"earn_xp", "q 20"}, {"win_big", "q 1"}, {"", "q 1"}}) {
        // 299 hundredths are 2 whole coins and 20.9 points are 20, both cut and not rounded. The
        // other two move by 1 whatever the amounts.
        facts.coinsEarned = 299;
        facts.earnXp = 20.9;
        EXPECT_THAT(evaluate({}, counted), ElementsAre(told));
    }
    // The loop has used up the coins. No condition holds the quest back, so it is still told, with
    // a step of 0.
    EXPECT_THAT(evaluate({}, "win_coins"), ElementsAre("q 0"));
    // More than the service can count.
    facts.coinsEarned = 1e15;
    // 1e15 hundredths are 1e13 coins, cut to the largest signed 32-bit number.
    EXPECT_THAT(evaluate({}, "win_coins"), ElementsAre("q 2147483647"));
}

/// It happens after each spin.
TEST_F(QuestsTest, QuestsThatStayWhereTheyAreTakeNoMemory) {
#ifdef __SANITIZE_ADDRESS__
    GTEST_SKIP() << "With the sanitizer, each object is allocated by itself";
#endif
    evaluate({"slot s1g1m1", "win_coins 5000"});
    facts.questsInProgress.assign(100, facts.questsInProgress.front());
    // The first condition now holds and the coins are missing, so both are looked at and the quest
    // doesn't move.
    facts.slotName = "s1g1m1";
    const int before = allocations;
    bus().tell(EvaluateQuestProgress{});
    EXPECT_EQ(allocations, before);
}

TEST_F(QuestsTest, ARewardIsSavedAndGivenWhole) {
    const double coins = wallet.coins(), diamonds = wallet.diamonds();
    // The end of the shorter wait is kept in whole milliseconds, so the fraction goes here, too.
    // The comparison needs a clock that stands still until the reward is given.
    const double now = std::floor(sorbel::ServerTime::instance().time());
    bool isBonusReduced = false;
    bus().on<TimedBonusShortened>([&] { isBonusReduced = true; });
    // Values come as text or as number. The last two can't be used: many is no number and 1e999 is
    // too large for a double, and the wallet must show neither. Six of the eight entries reach the
    // save.
    give(
        R"({"type":"coins","value":"50000"}, {"type":"diamonds","value":3}, {"type":"collectible_pack","value":"s1g1m1"},
            {"type":"collection_frequency","value":"60"}, {"type":"collection_frequency_end_time","value":"604800000"},
            {"type":"hat","value":"red"}, {"type":"coins","value":"many"}, {"type":"diamonds","value":"1e999"})");
    EXPECT_EQ(wallet.coins(), coins + 50'000);
    EXPECT_EQ(wallet.diamonds(), diamonds + 3);
    EXPECT_EQ(stats.collectiblesProgress()->totalUnopenedLuckyPacks(), 1u);
    EXPECT_EQ(stats.bonusCollectionFrequency, 60);
    EXPECT_EQ(stats.bonusCollectionEndTime, now + 604'800'000);
    EXPECT_TRUE(isBonusReduced);

    // The award is saved while the quest is still in progress, and the claimed status follows as a
    // change of its own.
    ASSERT_EQ(saves->changes.size(), 2u);
    const proto::QuestAwardChange& award = *saves->changes[0].questAwardChange;
    EXPECT_EQ(*award.questStatus->status, "in_progress");
    // What makes no sense would have the server refuse the save.
    ASSERT_EQ(award.award.size(), 6u);
    // The reward names a span of a week, but the save holds the moment at which it ends.
    EXPECT_EQ(award.award[4].value, fmt::format("{}", static_cast<std::int64_t>(now + 604'800'000)));
    EXPECT_EQ(*saves->changes[1].questStatusChange->questStatus->status, "claimed");
}

/// Shown as it is given.
TEST_F(QuestsTest, CoinsGrowWithTheBetsThatThePlayerCanPlace) {
    const std::string reward = R"({"type":"coins","value":"1.5 topBets"})";
    // At levels 1 and 4 the highest bet is 4000, and 1.5 times that is 6000. Level 5 allows 8000,
    // which gives 12'000.
    for (const auto& [level, coins] : {std::pair(1u, 6000), {4u, 6000}, {5u, 12'000}}) {
        stats.xp()->setLevel(level);
        const double before = wallet.coins();
        give(reward);
        EXPECT_EQ(wallet.coins(), before + coins);
    }
    // The dialog waits for the end of a spin, which can bring a new level.
    facts.questsWithPendingRewards = {makeQuest("q", fmt::format(R"({{"rewards":[{}]}})", reward))};
    stats.xp()->setLevel(4);
    {
        // The reward is asked for at level 4 and the hold ends at level 5. The 120 coins are
        // 12'000 hundredths, so the amount is worked out when the dialog opens.
        const DialogQueue::Hold spin;
        bus().tell(ApplyQuestReward{});
        advance(1000);
        stats.xp()->setLevel(5);
    }
    play("expect labelRewardAmt 120");
}

TEST_F(QuestsTest, ARewardThatWasClaimedAndNeverSavedComesOnce) {
    const double coins = wallet.coins();
    facts.completedQuests = {makeQuest("q", R"({"rewards":[{"type":"coins","value":"500"}]})")};
    // Each round is a load. A second 500 would show that the first round left no trace of what it
    // paid.
    for (int load = 0; load < 2; ++load)
        bus().tell(FilterFailedQuests{});
    EXPECT_EQ(wallet.coins(), coins + 500);
}

TEST_F(QuestsTest, TheRewardWaitsInADialogUntilItIsClaimed) {
    setUp<AndroidSetupCommand>();
    facts.questsWithPendingRewards = {
        makeQuest("q", R"({"rewards":[{"type":"coins","value":"25050"}],"iconName":"cherries"})")};
    // The quest is still waiting when the second event comes, and yet only one dialog may open.
    // The end of this part looks for another after the claim.
    for (int spin = 0; spin < 2; ++spin)
        bus().tell(ApplyQuestReward{});
    play("expect labelQuestName Name of q");
    play("expect labelRewardAmt 250.5");
    // Any way out of it takes the reward, once.
    bool isAnswered = false;
    bus().tell(sorbel::BackKeyPressed{isAnswered});
    bus().tell(sorbel::BackKeyPressed{isAnswered});
    play("gone labelQuestName");
    EXPECT_THAT(service->take(), ElementsAre("claim q"));
    play("advance 1000");
    play("! expect labelQuestName");

    // This quest comes with the event itself and not from the waiting list. It has no rewards, and
    // closing its dialog claims it all the same.
    bus().tell(ApplyQuestReward{makeQuest("tale", R"({"isNarrativeQuest":"true"})")});
    play("tap btnClose");
    EXPECT_THAT(service->take(), ElementsAre("claim tale"));
}

TEST_F(QuestsTest, ThePlayerHearsOfEachFailureOnceWithinAWeek) {
    stats.questStatuses = {{.questId = "7", .status = "claimed"}};
    // Just 3 and 12 are to be told: x ended a full week ago, 7 has a status already, and 9 asks
    // for the machine s2g1m1. The dialog of 3 comes first, although 12 is listed before it and
    // would also sort first as text.
    facts.failedQuests = {makeFailed("12", 2 * day), makeFailed("x", 7 * day), makeFailed("3", 2 * day),
                          makeFailed("7", day),
                          makeFailed("9", day, R"({"conditions":[{"type":"slot","value":"s2g1m1"}]})")};
    for (int load = 0; load < 2; ++load)
        bus().tell(FilterFailedQuests{});
    bus().tell(ShowFailedQuests{});
    play("expect labelQuestName Name of 3");
    play("tap btnOK");
    play("expect labelQuestName Name of 12");
    play("tap btnClose");
    play("gone labelQuestName");
    EXPECT_EQ(saves->changes.size(), 2u);
    EXPECT_THAT(facts.pendingFailedQuests, IsEmpty());
    bus().tell(FilterFailedQuests{});
    // Of the five, only 9 is within the week and still without a status.
    EXPECT_EQ(facts.pendingFailedQuests.size(), 1u);
}
