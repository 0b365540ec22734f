/*
 * Carries what a game reports over to the player in memory: progress, bonus games, collections,
 * quests and prizes. Each kind of change has its own apply() for its effects, and applyAll adds
 * the payment through credit(). The caller first asks isUnderstood, then has makeSound trim times
 * and bets, and then calls the public apply(). That one tries the change on an empty player before
 * it touches the real one. Entries that a change names but the player lacks are created on the way
 * by ensure().
 */
#include "server/PlayerChanges.h"

#include "server/Amount.h"

#include <algorithm>
#include <cctype>

namespace server {

namespace {

using proto::Award;
using proto::Awards;
using proto::Change;

/// Nobody who plays has as many of anything. Without an end, each request would take longer than the last.
void expectRoom(std::size_t count) {
    constexpr std::size_t most = 2000;
    if (count >= most)
        throw proto::Error("The player has " + std::to_string(count) + " of these already.");
}

/// The element whose member has that value; added when there is none.
template <class T, class Member, class Value>
T& ensure(std::vector<T>& all, Member member, const Value& value) {
    // The reference that is returned points into the vector, so it holds until the next element is
    // added to or removed from the same list.
    const auto found = std::ranges::find_if(all, [&](const T& element) { return *(element.*member) == value; });
    if (found != all.end())
        return *found;
    // Asked before anything is added, so a refusal leaves the list as it was. Elements that exist
    // are still found in a full list.
    expectRoom(all.size());
    T& added = all.emplace_back();
    added.*member = value;
    return added;
}

/// Counts never go below 0.
template <class Count>
void add(Count& count, std::int64_t amount) {
    // The sum is made in 64 signed bits: 3 less 5 becomes 0 here, where unsigned numbers would
    // wrap to about four billion.
    count = static_cast<std::uint32_t>(std::max<std::int64_t>(0, *count + amount));
}

/// Clients write the names of currencies in either case. What they don't name is reported in another way.
void credit(Player& player, const Award& award) {
    std::string name = award.name;
    // tolower is undefined for negative values, which a plain char can have beyond ASCII, hence
    // the unsigned parameter.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (name == proto::coinsName) {
        pay(player.coins, amountOf(award));
    } else if (name == proto::diamondsName) {
        pay(player.diamonds, amountOf(award));
    } else if (name == proto::xpName) {
        // The sum is made in a 64-bit copy and written back. Points don't raise the level here; a
        // LevelUpChange does that.
        std::int64_t points = player.stats.xp->points;
        pay(points, amountOf(award));
        player.stats.xp.set().points = points;
    }
}

void credit(Player& player, const Awards& awards) {
    for (const Award& award : awards)
        credit(player, award);
}

// What the kinds of change do beside their payments.

proto::SuiteProgress& suite(Player& player, const std::string& id) {
    return ensure(player.stats.suiteProgress, &proto::SuiteProgress::id, id);
}

proto::SlotMachine& slot(Player& player, const std::string& suiteId, const std::string& id) {
    // A machine in an unknown suite creates both, and the limit counts for the suites and for the
    // machines of each suite separately.
    return ensure(suite(player, suiteId).slots, &proto::SlotMachine::slotId, id);
}

/// What is left of the bonus game that the change is about.
template <class T>
proto::BonusModeState& bonus(Player& player, const T& change) {
    return slot(player, change.suiteId, change.machineId).bonusModeState.set();
}

proto::CollectiblesSlotStatus& collection(Player& player, const std::string& slotId) {
    return ensure(player.stats.collectiblesProgress.set().slotStatus, &proto::CollectiblesSlotStatus::slotId, slotId);
}

proto::CollectiblesItem& item(Player& player, const std::string& id) {
    return ensure(player.stats.collectiblesProgress.set().items, &proto::CollectiblesItem::itemId, id);
}

void apply(const proto::SpinChange& change, Player& player) {
    // A spin that says nothing of a ride leaves the current one running.
    if (change.rideStatus.has())
        player.stats.rideStatus = change.rideStatus;
}

void apply(const proto::RideStatusChange& change, Player& player) {
    // Cleared first, so that a completed ride leaves nothing behind.
    player.stats.rideStatus.clear();
    if (change.rideComplete)
        return;
    // A new ride is told by its id alone, and is at its start.
    player.stats.rideStatus =
        proto::RideStatus{.rideId = change.rideStatus->rideId, .phase = 0, .phaseIndex = 0, .coinsAtStartOfPhase = 0};
}

void apply(const proto::EnterBonusModeChange& change, Player& player) {
    bonus(player, change) = change.state;
}

void apply(const proto::FreeSpinDiceRollChange& change, Player& player) {
    // Dice of 3 and 4 give 7 spins. The state is replaced as a whole, so the counts of spins
    // played and coins won start anew.
    bonus(player, change).freeSpinState =
        proto::FreeSpinState{.spinsRemaining = change.dieResult_1 + change.dieResult_2,
                             .die1Result = change.dieResult_1,
                             .die2Result = change.dieResult_2};
}

void apply(const proto::FreeSpinBonusChange& change, Player& player) {
    proto::FreeSpinState& state = bonus(player, change).freeSpinState.set();
    const std::uint32_t dice = state.die1Result + state.die2Result;
    // A retrigger wins as many spins as the dice once gave. When no dice are known, the number in
    // the change itself counts.
    const std::uint32_t won = change.retrigger > 0 && dice > 0 ? dice : *change.retrigger;
    // Takes off the spin just played and adds those won: 4 left and dice of 7 make 4 - 1 + 7 = 10.
    // The max keeps an unsigned 0 from wrapping when the game reports more spins than are known
    // here.
    state.spinsRemaining = std::max(state.spinsRemaining, 1u) - 1 + won;
    add(state.spinsPlayed, 1);
    if (won > 0)
        add(state.retriggers, 1);
    // This is the running total of the bonus game, apart from the player's balance.
    std::int64_t coins = state.coinsWon;
    for (const Award& award : change.awards)
        if (award.name == proto::coinsName)
            pay(coins, amountOf(award));
    if (coins > 0)
        state.coinsWon = coins;
}

void apply(const proto::ExitBonusModeChange& change, Player& player) {
    slot(player, change.suiteId, change.machineId).bonusModeState.clear();
}

/// What was picked is paid when the game ends.
void apply(const proto::PickerBonusPickChange& change, Player& player) {
    proto::PickerState& state = bonus(player, change).pickerState.set();
    // Both lists count together, before anything is added: with 1990 awards kept, 9 more fit and
    // 10 are refused.
    expectRoom(state.awards.size() + change.awards.size());
    state.awards.insert(state.awards.end(), change.awards.begin(), change.awards.end());
    state.pickerLevel += change.advance;
}

void apply(const proto::PickerBonusRetryChange& change, Player& player) {
    // Without a machine, there is no bonus game whose tries could be counted.
    if (!change.machineId.has())
        return;
    add(bonus(player, change).pickerState.set().paidTries, 1);
}

void apply(const proto::CollectBonusChange& change, Player& player) {
    suite(player, change.suiteId).minorlHarvestTimeStamp = change.timestamp;
}

/// What one device won without a network arrives when another may be further already.
void apply(const proto::LevelUpChange& change, Player& player) {
    // Level and points are replaced together. An equal level is passed over too, or it would set
    // back the points collected since.
    if (change.xp->level > player.stats.xp->level)
        player.stats.xp = change.xp;
}

void apply(const proto::SlotUnlockChange& change, Player& player) {
    // The entry itself is the whole effect, so unlocking a machine again changes nothing.
    slot(player, change.suiteProgressId, change.machineId);
}

void apply(const proto::SuiteUnlockChange& change, Player& player) {
    suite(player, change.suiteProgressId);
}

/// Whoever trades packs, cards or diamonds has them.
void expectToHave(const proto::CollectiblesChange& change, Player& player) {
    const auto expect = [](std::int64_t owned, const Award& delta) {
        // Owning 2, a delta of -2 passes and -3 is refused. Gains pass as well.
        if (owned + amountOf(delta) < 0)
            throw proto::Error("The player has no " + delta.name + " left for that.");
    };
    for (const Award& packs : change.luckyPackDeltas)
        expect(*collection(player, packs.name).unopenedPacks, packs);
    for (const Award& items : change.collectibleItemAwardDeltas)
        expect(*item(player, items.name).count, items);
    for (const Award& sum : change.walletDeltas)
        if (sum.name == proto::diamondsName)
            expect(player.diamonds, sum);
}

void apply(const proto::CollectiblesChange& change, Player& player) {
    for (const Award& packs : change.luckyPackDeltas)
        add(collection(player, packs.name).unopenedPacks, amountOf(packs));
    for (const Award& items : change.collectibleItemAwardDeltas)
        add(item(player, items.name).count, amountOf(items));
    if (change.collectedSlotId.has())
        add(collection(player, change.collectedSlotId).timesCollected, 1);
}

/// Quests come and go each day. The games service doesn't list the oldest any more, so nobody asks for them.
void apply(const proto::QuestStatusUpdateChange& change, Player& player) {
    constexpr std::size_t remembered = 500;
    auto& statuses = player.stats.questStatuses;
    // A known quest is updated in its place, and a new one goes to the end, so the first in the
    // list is the one that was added longest ago. 500 is below the limit in expectRoom, so new
    // quests push out old ones instead of being refused.
    ensure(statuses, &proto::QuestStatus::questId, *change.questStatus->questId) = change.questStatus;
    if (statuses.size() > remembered)
        statuses.erase(statuses.begin());
}

void apply(const proto::QuestAwardChange& change, Player& player) {
    // Goes through the status update, so that the list is trimmed here as well.
    apply(proto::QuestStatusUpdateChange{.questStatus = change.questStatus}, player);
    for (const Award& award : change.award) {
        // The value of a pack names its collection, and each such award is one pack. The other two
        // carry a number that replaces the former one.
        if (award.name == "collectible_pack")
            add(collection(player, award.value).unopenedPacks, 1);
        else if (award.name == "collection_frequency")
            player.stats.bonusCollectionFrequency = amountOf(award);
        else if (award.name == "collection_frequency_end_time")
            player.stats.bonusCollectionEndTime = amountOf(award);
    }
}

/// Pays what the game has shown of the prize. What late points have added meanwhile is told with the next load.
void apply(const proto::TournamentWinAwardChange& change, Player& player) {
    const proto::FinishedTournament& shown = change.finishedTournament;
    for (proto::FinishedTournament& tournament : player.stats.finishedTournaments) {
        // A claimed tournament is passed over, so a claim that is repeated after full payment pays
        // nothing.
        if (*tournament.id != *shown.id || tournament.claimed)
            continue;
        proto::Award& award = tournament.award.set();
        const std::int64_t prize = amountOf(award);
        // Of a prize of 500, a game that has shown 300 gets 300, and 200 stay in the award,
        // unclaimed. One that has shown 900 gets 500, and one that names no award gets it all.
        const std::int64_t paid =
            shown.award.has() ? std::clamp<std::int64_t>(amountOf(*shown.award), 0, prize) : prize;
        credit(player, Award{.name = award.name, .value = std::to_string(paid)});
        if (paid == prize)
            tournament.claimed = true;
        else
            award.value = std::to_string(prize - paid);
    }
}

void apply(const proto::BurstlyRewardClaimChange& change, Player& player) {
    if (change.account.has())
        ensure(player.stats.offerAccounts, &proto::OfferAccount::id, *change.account->id) = change.account;
}

void apply(const proto::AgeCheckChange& change, Player& player) {
    player.stats.ageCheck = proto::AgeCheck{.age = change.age, .timestamp = change.timestamp};
}

void apply(const proto::UserRatingChange& change, Player& player) {
    proto::UserRating& rating = player.stats.userRating.set();
    rating.isRated = change.isRated;
    rating.appVersion = change.appVersion;
    rating.timestamp = change.timestamp;
    // A rating that doesn't say whether the game is liked keeps the earlier answer.
    if (change.isLiked.has())
        rating.isLiked = change.isLiked;
}

void apply(const proto::FirsttimeSeenChange& change, Player& player) {
    for (const std::uint32_t id : change.newlySeen)
        ensure(player.stats.firstTimeFlags, &proto::FirstTimeFlag::ftEnum, id).hasSeen = true;
}

void apply(const proto::FacebookConnectionChange& change, Player& player) {
    player.stats.hasLeftFacebook = !change.isConnected;
}

void applyAll(const Change& change, Player& player) {
    // Which branch holds is settled for each kind at compile time. A new kind with neither an
    // apply() nor a payment() stops the build instead of being ignored in play.
    visitDetails(change, [&](const auto& details) {
        if constexpr (requires { apply(details, player); })
            apply(details, player);
        else
            static_assert(requires { details.payment(); }, "A change that pays nothing has to be applied above");
    });
    credit(player, paymentOf(change));
}

} // namespace

bool isUnderstood(const Change& change) {
    // The visitor does nothing. What counts is whether visitDetails has found a kind that it can
    // hand over.
    return visitDetails(change, [](const auto&) {});
}

void makeSound(Change& change, std::int64_t topBet, std::int64_t now) {
    constexpr std::uint64_t msPerMinute = 60'000;
    // The times in changes are unsigned, and so the limit is made unsigned for the comparison.
    const auto latest = static_cast<std::uint64_t>(now);
    const auto bound = [](auto& time, std::uint64_t limit) {
        if (*time > limit)
            time = limit;
    };
    bound(change.timestamp, latest);
    if (change.collectBonusChange.has())
        bound(change.collectBonusChange.set().timestamp, latest);
    if (change.ageCheckChange.has())
        bound(change.ageCheckChange.set().timestamp, latest / msPerMinute);
    if (change.userRatingChange.has())
        bound(change.userRatingChange.set().timestamp, latest);
    if (change.spinChange.has())
        change.spinChange.set().betAmount = std::clamp<std::int64_t>(change.spinChange->betAmount, 0, topBet);
}

void apply(const Change& change, Player& player) {
    // What can't be understood fails here, before it has changed half of what the player has.
    Player nobody;
    applyAll(change, nobody);
    // The real player is asked, as the empty one owns nothing. It has to happen before the second
    // run, because add() stops at 0 and would take 3 packs from 2 without complaint.
    if (change.collectiblesChange.has())
        expectToHave(change.collectiblesChange, player);
    applyAll(change, player);
}

} // namespace server
