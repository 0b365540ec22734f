/*
 * Applies the changes that a client reports to the state of the player. The public apply runs a
 * change first on an empty state, then on the real one, and both times applyAll picks the overload
 * for its kind and credits its payment afterwards. Suites, slots, collections and the like are
 * found by id through ensure, which adds what is missing, so no change needs an earlier one to
 * have made its entry. Failures are thrown as Error. makeSound limits the times and the bet of a
 * change; apply doesn't call it, so it has to come first where those limits matter.
 */
#include "proto/PlayerChanges.h"

#include "proto/Amount.h"

#include <algorithm>
#include <cctype>

namespace proto {

namespace {

/// Nobody who plays has as many of anything. Without an end, each request would take longer than the last.
void expectRoom(std::size_t count) {
    constexpr std::size_t most = 2000;
    // The count is the one before an element is added, so a list with 1999 gets its last one and a
    // list with 2000 is refused.
    if (count >= most)
        throw Error("The player has " + std::to_string(count) + " of these already.");
}

/// The element whose member has that value; added when there is none.
template <class T, class Member, class Value>
T& ensure(std::vector<T>& all, Member member, const Value& value) {
    // The search is linear, which is why the length of these lists matters. The reference that
    // comes back points into the vector and must not be kept across another ensure on the same
    // list, as adding may move the elements.
    const auto found = std::ranges::find_if(all, [&](const T& element) { return *(element.*member) == value; });
    if (found != all.end())
        return *found;
    // Checked only when something is to be added: an element that is there already can still be
    // changed in a full list.
    expectRoom(all.size());
    T& added = all.emplace_back();
    added.*member = value;
    return added;
}

/// Counts never go below 0.
template <class Count>
void add(Count& count, std::int64_t amount) {
    // The sum is made in 64 signed bits, so that a negative amount can't wrap around: 2 and -5
    // give -3, which becomes 0, where unsigned numbers would give a huge count.
    count = static_cast<std::uint32_t>(std::max<std::int64_t>(0, *count + amount));
}

/// Clients write the names of currencies in either case. What they don't name is reported in another way.
void credit(PlayerState& player, const Award& award) {
    std::string name = award.name;
    // The letter is taken as unsigned because std::tolower is undefined for negative values, which
    // a plain char can have outside ASCII.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    if (name == coinsName) {
        pay(player.coins, sumOf(award));
    } else if (name == diamondsName) {
        pay(player.diamonds, sumOf(award));
    } else if (name == xpName) {
        // The points go through a local 64-bit number, which pay changes in place, and are then
        // written back. A level that the same change has set is there already, since applyAll
        // credits last.
        std::int64_t points = player.stats.xp->points;
        pay(points, sumOf(award));
        player.stats.xp.set().points = points;
    }
}

// What the kinds of change do beside their payments.

SuiteProgress& suite(PlayerState& player, const std::string& id) {
    return ensure(player.stats.suiteProgress, &SuiteProgress::id, id);
}

SlotMachine& slot(PlayerState& player, const std::string& suiteId, const std::string& id) {
    // Makes the suite as well when the player has none of that id, so a change to a slot is never
    // lost for want of its suite.
    return ensure(suite(player, suiteId).slots, &SlotMachine::slotId, id);
}

/// What is left of the bonus game that the change is about.
template <class T>
BonusModeState& bonus(PlayerState& player, const T& change) {
    return slot(player, change.suiteId, change.machineId).bonusModeState.set();
}

CollectiblesSlotStatus& collection(PlayerState& player, const std::string& slotId) {
    return ensure(player.stats.collectiblesProgress.set().slotStatus, &CollectiblesSlotStatus::slotId, slotId);
}

CollectiblesItem& item(PlayerState& player, const std::string& id) {
    return ensure(player.stats.collectiblesProgress.set().items, &CollectiblesItem::itemId, id);
}

// A spin that tells no ride status leaves the stored one alone. The end of a ride comes as a
// RideStatusChange.
void apply(const SpinChange& change, PlayerState& player) {
    if (change.rideStatus.has())
        player.stats.rideStatus = change.rideStatus;
}

void apply(const RideStatusChange& change, PlayerState& player) {
    player.stats.rideStatus.clear();
    if (change.rideComplete)
        return;
    // A new ride is told by its id alone, and is at its start.
    player.stats.rideStatus =
        RideStatus{.rideId = change.rideStatus->rideId, .phase = 0, .phaseIndex = 0, .coinsAtStartOfPhase = 0};
}

void apply(const EnterBonusModeChange& change, PlayerState& player) {
    bonus(player, change) = change.state;
}

void apply(const FreeSpinDiceRollChange& change, PlayerState& player) {
    // Replaces the whole state, so spins played, retriggers and coins won of an earlier round
    // don't carry over. Dice of 3 and 4 give 7 spins.
    bonus(player, change).freeSpinState = FreeSpinState{.spinsRemaining = change.dieResult_1 + change.dieResult_2,
                                                        .die1Result = change.dieResult_1,
                                                        .die2Result = change.dieResult_2};
}

void apply(const FreeSpinBonusChange& change, PlayerState& player) {
    FreeSpinState& state = bonus(player, change).freeSpinState.set();
    const std::uint32_t dice = state.die1Result + state.die2Result;
    // With dice rolled, a retrigger gives their sum again, whatever its own number is; without
    // dice, that number is the spins won. Dice of 3 and 4 with a retrigger of 1 win 7, no dice and
    // a retrigger of 5 win 5.
    const std::uint32_t won = change.retrigger > 0 && dice > 0 ? dice : *change.retrigger;
    // Takes off the spin just played and adds those won: 7 remaining and 7 won give 13. The
    // maximum with 1 keeps the unsigned number from wrapping when none remain.
    state.spinsRemaining = std::max(state.spinsRemaining, 1u) - 1 + won;
    add(state.spinsPlayed, 1);
    if (won > 0)
        add(state.retriggers, 1);
    // A tally for the bonus game alone. The player's own coins aren't touched here, but by the
    // payment in applyAll.
    std::int64_t coins = state.coinsWon;
    for (const Award& award : change.awards)
        if (award.name == coinsName)
            pay(coins, sumOf(award));
    if (coins > 0)
        state.coinsWon = coins;
}

void apply(const ExitBonusModeChange& change, PlayerState& player) {
    // Only the bonus game goes; the slot stays. The packs are counted here because credit knows
    // just coins, diamonds and experience. They belong to the collection of this machine.
    slot(player, change.suiteId, change.machineId).bonusModeState.clear();
    for (const Award& award : change.payment())
        if (award.name == "collectible")
            add(collection(player, change.machineId).unopenedPacks, sumOf(award));
}

/// What was picked is paid when the game ends.
void apply(const PickerBonusPickChange& change, PlayerState& player) {
    PickerState& state = bonus(player, change).pickerState.set();
    // Comes before the insertion, and counts the new awards too, since one change can bring many.
    expectRoom(state.awards.size() + change.awards.size());
    state.awards.insert(state.awards.end(), change.awards.begin(), change.awards.end());
    state.pickerLevel += change.advance;
}

void apply(const PickerBonusRetryChange& change, PlayerState& player) {
    // Without a machine there is no bonus game to count the try for, but applyAll still credits
    // the payment.
    if (!change.machineId.has())
        return;
    add(bonus(player, change).pickerState.set().paidTries, 1);
}

void apply(const CollectBonusChange& change, PlayerState& player) {
    suite(player, change.suiteId).minorlHarvestTimeStamp = change.timestamp;
}

/// What one device won without a network arrives when another may be further already.
void apply(const LevelUpChange& change, PlayerState& player) {
    // Level 5 arriving at a player of level 7 changes nothing here, and an equal level doesn't
    // overwrite the points either. The payment is credited in any case.
    if (change.xp->level > player.stats.xp->level)
        player.stats.xp = change.xp;
}

void apply(const SlotUnlockChange& change, PlayerState& player) {
    // Looking the slot up is enough, as that adds it. Unlocking it again keeps what it holds.
    slot(player, change.suiteProgressId, change.machineId);
}

void apply(const SuiteUnlockChange& change, PlayerState& player) {
    suite(player, change.suiteProgressId);
}

/// Whoever trades packs, cards or diamonds has them.
void expectToHave(const CollectiblesChange& change, PlayerState& player) {
    // Deltas are negative for what is given away: 3 owned and a delta of -4 leave -1, which is
    // refused. Without this check, add would stop at 0 and the trade would go through for less
    // than its price.
    const auto expect = [](std::int64_t owned, const Award& delta) {
        if (owned + sumOf(delta) < 0)
            throw Error("The player has no " + delta.name + " left for that.");
    };
    for (const Award& packs : change.luckyPackDeltas)
        expect(*collection(player, packs.name).unopenedPacks, packs);
    for (const Award& items : change.collectibleItemAwardDeltas)
        expect(*item(player, items.name).count, items);
    for (const Award& sum : change.walletDeltas)
        if (sum.name == diamondsName)
            expect(player.diamonds, sum);
}

void apply(const CollectiblesChange& change, PlayerState& player) {
    for (const Award& packs : change.luckyPackDeltas)
        add(collection(player, packs.name).unopenedPacks, sumOf(packs));
    for (const Award& items : change.collectibleItemAwardDeltas)
        add(item(player, items.name).count, sumOf(items));
    if (change.collectedSlotId.has())
        add(collection(player, change.collectedSlotId).timesCollected, 1);
}

/// Quests come and go each day. The games service doesn't list the oldest any more, so nobody asks for them.
void apply(const QuestStatusUpdateChange& change, PlayerState& player) {
    constexpr std::size_t remembered = 500;
    auto& statuses = player.stats.questStatuses;
    // A quest that is known keeps its place in the list and a new one goes to the end, so the
    // first is the one added longest ago. The 501st pushes it out, which keeps the list well below
    // the limit of expectRoom.
    ensure(statuses, &QuestStatus::questId, *change.questStatus->questId) = change.questStatus;
    if (statuses.size() > remembered)
        statuses.erase(statuses.begin());
}

void apply(const QuestAwardChange& change, PlayerState& player) {
    apply(QuestStatusUpdateChange{.questStatus = change.questStatus}, player);
    for (const Award& award : change.award) {
        // The value of a pack award is the id of the slot it belongs to, not a number, so each
        // award is one pack. The frequency and its end time replace the earlier ones instead of
        // adding to them.
        if (award.name == "collectible_pack")
            add(collection(player, award.value).unopenedPacks, 1);
        else if (award.name == "collection_frequency")
            player.stats.bonusCollectionFrequency = sumOf(award);
        else if (award.name == "collection_frequency_end_time")
            player.stats.bonusCollectionEndTime = sumOf(award);
    }
}

/// Pays what the game has shown of the prize. What late points have added meanwhile is told with the next load.
void apply(const TournamentWinAwardChange& change, PlayerState& player) {
    const FinishedTournament& shown = change.finishedTournament;
    for (FinishedTournament& tournament : player.stats.finishedTournaments) {
        // A claimed tournament is passed over, so the same change sent twice doesn't pay a prize
        // twice.
        if (*tournament.id != *shown.id || tournament.claimed)
            continue;
        Award& award = tournament.award.set();
        const std::int64_t prize = sumOf(award);
        // The stored prize is the upper limit, and its name decides the currency. Of a prize of
        // 500 shown as 300, 300 are paid and 200 stay unclaimed for a later change. If no award
        // was shown, the whole prize is paid.
        const std::int64_t paid = shown.award.has() ? std::clamp<std::int64_t>(sumOf(*shown.award), 0, prize) : prize;
        credit(player, Award{.name = award.name, .value = std::to_string(paid)});
        if (paid == prize)
            tournament.claimed = true;
        else
            award.value = std::to_string(prize - paid);
    }
}

void apply(const BurstlyRewardClaimChange& change, PlayerState& player) {
    if (change.account.has())
        ensure(player.stats.offerAccounts, &OfferAccount::id, *change.account->id) = change.account;
}

void apply(const AgeCheckChange& change, PlayerState& player) {
    player.stats.ageCheck = AgeCheck{.age = change.age, .timestamp = change.timestamp};
}

void apply(const UserRatingChange& change, PlayerState& player) {
    // Changed field by field, unlike the age check, so that an earlier isLiked survives a change
    // that doesn't tell it.
    UserRating& rating = player.stats.userRating.set();
    rating.isRated = change.isRated;
    rating.appVersion = change.appVersion;
    rating.timestamp = change.timestamp;
    if (change.isLiked.has())
        rating.isLiked = change.isLiked;
}

void apply(const FirsttimeSeenChange& change, PlayerState& player) {
    for (const std::uint32_t id : change.newlySeen)
        ensure(player.stats.firstTimeFlags, &FirstTimeFlag::ftEnum, id).hasSeen = true;
}

void apply(const FacebookConnectionChange& change, PlayerState& player) {
    player.stats.hasLeftFacebook = !change.isConnected;
}

void applyAll(const Change& change, PlayerState& player) {
    visitDetails(change, [&](const auto& details) {
        // Finds only overloads declared above this function. A kind that has a payment but no
        // overload is merely paid, so an overload with a mistyped parameter would be left out
        // without an error for such a kind.
        if constexpr (requires { apply(details, player); })
            apply(details, player);
        else
            static_assert(requires { details.payment(); }, "A change that pays nothing has to be applied above");
    });
    credit(player, paymentOf(change));
}

} // namespace

bool isUnderstood(const Change& change) {
    return visitDetails(change, [](const auto&) {});
}

// Limits times to now, in milliseconds, and the bet to the range from 0 to topBet. Neither now nor
// topBet may be negative: the first would become a huge unsigned limit, and std::clamp needs its
// bounds in order.
void makeSound(Change& change, int64 topBet, int64 now) {
    constexpr std::uint64_t msPerMinute = 60'000;
    const auto latest = static_cast<std::uint64_t>(now);
    const auto bound = [](auto& time, std::uint64_t limit) {
        if (*time > limit)
            time = limit;
    };
    bound(change.timestamp, latest);
    if (change.collectBonusChange.has())
        bound(change.collectBonusChange.set().timestamp, latest);
    // The age check counts in minutes, so the limit is converted: 120000 milliseconds allow at
    // most 2.
    if (change.ageCheckChange.has())
        bound(change.ageCheckChange.set().timestamp, latest / msPerMinute);
    if (change.userRatingChange.has())
        bound(change.userRatingChange.set().timestamp, latest);
    if (change.spinChange.has())
        change.spinChange.set().betAmount = std::clamp<std::int64_t>(change.spinChange->betAmount, 0, topBet);
}

void credit(PlayerState& player, const Awards& payment) {
    for (const Award& award : payment)
        credit(player, award);
}

void apply(const Change& change, PlayerState& player) {
    // What can't be understood fails here, before it has changed half of what the player has.
    PlayerState nobody;
    applyAll(change, nobody);
    // Asks the real player, as the empty one owns nothing and would fail every trade. It has to
    // come before the second applyAll, which already takes things away.
    if (change.collectiblesChange.has())
        expectToHave(change.collectiblesChange, player);
    applyAll(change, player);
}

} // namespace proto
