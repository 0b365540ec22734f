#include "brisnel/save/SaveDeltaHelper.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/ValueVerifiers.h"
#include "platform/core/Log.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/core/ServerTime.h"

#include <algorithm>

namespace brisnel {
namespace {

using namespace CommonIdentifiers;
using proto::Change;
using sorbel::toInt32;

std::int64_t toInt64(double value) {
    return platform::Value(value).integer();
}

/// An optional field: absent for an empty text.
proto::Optional<std::string> textOrNone(const std::string& text) {
    if (text.empty())
        return {};
    return text;
}

void require(const std::string& id, const char* what) {
    if (id.empty())
        throw std::invalid_argument(fmt::format("A change needs its {}", what));
}

} // namespace

template <class T>
T& SaveDeltaHelper::open(Change::ChangeType type, proto::Optional<T> Change::*field, const Awards& payment) {
    if (_change) {
        platform::logWarn("There is an batched delta before trying to start a new delta!");
        batchChange();
    }
    _change.emplace().type = type;
    _payment = payment;
    _spinAwards.clear();
    return ((*_change).*field).set();
}

template <class T>
T& SaveDeltaHelper::opened(proto::Optional<T> Change::*field) {
    if (_change && ((*_change).*field).has())
        return ((*_change).*field).set();
    _change.reset();
    throw std::logic_error("No change is open to which that can be added");
}

void SaveDeltaHelper::beginSpinChange(const std::string& machine, const std::string& suite,
                                      const proto::RideStatus& ride, double betAmount) {
    require(machine, "machine");
    require(suite, "suite");
    proto::SpinChange& spin = open(Change::SPIN, &Change::spinChange);
    spin = {.machineId = machine, .suiteId = suite, .betAmount = toInt64(betAmount)};
    if (!ride.rideId->empty())
        spin.rideStatus = ride;
}

void SaveDeltaHelper::beginRideStatusChange(proto::Optional<proto::RideStatus> rideStatus, bool isComplete) {
    open(Change::RIDE_STATUS, &Change::rideStatusChange) = {.rideStatus = std::move(rideStatus),
                                                            .rideComplete = isComplete};
}

void SaveDeltaHelper::beginEnterBonusModeChange(const std::string& machine, const std::string& suite,
                                                const BonusModeStateData& bonusState) {
    open(Change::ENTER_BONUS_MODE, &Change::enterBonusModeChange) = {
        .machineId = machine, .suiteId = suite, .state = BonusStateHelper::toProto(bonusState)};
}

void SaveDeltaHelper::beginFreeSpinDiceRollChange(const std::string& machine, const std::string& suite,
                                                  const std::string& mode, std::uint32_t dieResult1,
                                                  std::uint32_t dieResult2, std::uint32_t diamondCost) {
    open(Change::FREE_SPIN_DICE_ROLL_CHANGE, &Change::freeSpinDiceRollChange,
         {toAward(AWARD_DIAMONDS, -static_cast<double>(diamondCost))}) = {.machineId = machine,
                                                                          .suiteId = suite,
                                                                          .modeId = mode,
                                                                          .dieResult_1 = dieResult1,
                                                                          .dieResult_2 = dieResult2,
                                                                          .diamondCost = diamondCost};
}

void SaveDeltaHelper::beginFreeSpinBonusSpinChange(const std::string& machine, const std::string& suite,
                                                   const std::string& mode, const Awards& awards,
                                                   std::uint32_t retrigger) {
    open(Change::FREE_SPIN_BONUS, &Change::freeSpinBonusChange,
         awards) = {.machineId = machine, .suiteId = suite, .modeId = mode, .awards = awards, .retrigger = retrigger};
}

void SaveDeltaHelper::beginExitBonusModeChange(const std::string& machine, const std::string& suite,
                                               const std::string& mode, bool commitAward, const Awards& awards,
                                               const std::string& modeSubtype) {
    open(Change::EXIT_BONUS_MODE, &Change::exitBonusModeChange,
         commitAward ? awards : Awards()) = {.machineId = machine,
                                             .suiteId = suite,
                                             .modeId = mode,
                                             .commitAward = commitAward,
                                             .awards = awards,
                                             .modeSubtype = textOrNone(modeSubtype)};
}

void SaveDeltaHelper::beginPickerBonusPickChange(const std::string& machine, const std::string& suite,
                                                 const std::string& mode, std::uint32_t pickerLevel,
                                                 std::uint32_t pickerIndex, std::uint32_t choice, bool advance,
                                                 const std::vector<PickerAward>& awards) {
    open(Change::PICKER_BONUS_PICK,
         &Change::pickerBonusPickChange) = {.machineId = machine,
                                            .suiteId = suite,
                                            .modeId = mode,
                                            .pickerLevel = pickerLevel,
                                            .pickerIndex = pickerIndex,
                                            .choice = choice,
                                            .advance = advance,
                                            .awards = BonusStateHelper::generateProtoAwardsFromPickerAwards(awards)};
}

void SaveDeltaHelper::beginPickerBonusRetryChange(const std::string& mode, std::uint32_t level, bool retry,
                                                  const std::string& retryCostType, double retryCostCount) {
    constexpr int errorId = 2;
    const Awards cost{toAward(retryCostType, CurrencyVerifier::validateCurrencyDelta(
                                                 retryCostCount, CurrencyVerifier::Delta::pickerAward, errorId))};
    open(Change::PICKER_BONUS_RETRY, &Change::pickerConusRetryChange,
         cost) = {.modeId = mode, .pickerLevel = level, .retryAccepted = retry, .cost = cost};
}

void SaveDeltaHelper::beginGambleChange(const std::string& mode, const proto::GambleResult& result) {
    open(Change::GAMBLE_BONUS, &Change::gambleBonusChange, {result.award}) = {.modeId = textOrNone(mode),
                                                                              .result = result};
}

void SaveDeltaHelper::beginCollectBonusChange(const std::string& bonusType, const std::string& suiteId,
                                              double timestamp, const Awards& awards) {
    open(Change::COLLECT_BONUS, &Change::collectBonusChange,
         awards) = {.bonusType = bonusType, .suiteId = suiteId, .award = awards, .timestamp = toInt64(timestamp)};
}

void SaveDeltaHelper::beginLevelUpChange(const XPModel& xpModel, double coinsToAward, double diamondsToAward) {
    open(Change::LEVEL_UP, &Change::levelUpChange,
         {toAward(AWARD_COINS, coinsToAward), toAward(AWARD_DIAMONDS, diamondsToAward)}) = {
        .xp = proto::XP{.level = xpModel.level(), .points = toInt64(xpModel.points())},
        .coinsToAward = toInt32(coinsToAward),
        .diamondsToAward = toInt32(diamondsToAward)};
}

void SaveDeltaHelper::beginSlotUnlockChange(const std::string& machine, const std::string& suite) {
    require(machine, "machine");
    require(suite, "suite");
    open(Change::SLOT_UNLOCK, &Change::slotUnlockChange) = {.machineId = machine, .suiteProgressId = suite};
}

void SaveDeltaHelper::beginSuiteUnlockChange(const std::string& suite) {
    require(suite, "suite");
    open(Change::SUITE_UNLOCK, &Change::suiteUnlockChange) = {.suiteProgressId = suite};
}

void SaveDeltaHelper::beginAwardUserChange(proto::AwardUserChange::AwardContextType context, const Awards& awards) {
    open(Change::AWARD_USER, &Change::awardUserChange, awards) = {.awardContextType = context, .awards = awards};
}

void SaveDeltaHelper::beginBurstlyRewardClaimChange(const Awards& awards) {
    open(Change::BURSTLY_REWARD_CLAIM, &Change::burstlyRewardClaimChange, awards) = {.awards = awards};
}

void SaveDeltaHelper::beginClaimTournamentAward(const std::string& tournamentId, const proto::Award& award) {
    open(Change::TOURNAMENT_WIN_AWARD, &Change::tournamentWinAwardChange,
         {award}) = {.finishedTournament = proto::FinishedTournament{.id = tournamentId}};
}

void SaveDeltaHelper::beginQuestAward(proto::QuestStatus questStatus, const Awards& awards) {
    open(Change::QUEST_AWARD, &Change::questAwardChange, awards) = {.questStatus = std::move(questStatus),
                                                                    .award = awards};
}

void SaveDeltaHelper::beginQuestUpdateState(proto::QuestStatus questStatus) {
    open(Change::QUEST_STATUS, &Change::questStatusChange) = {.questStatus = std::move(questStatus)};
}

void SaveDeltaHelper::beginCollectiblesChange() {
    open(Change::COLLECTIBLES, &Change::collectiblesChange);
}

void SaveDeltaHelper::applyCollectiblesWalletDeltas(const Awards& awards) {
    _payment = opened(&Change::collectiblesChange).walletDeltas = awards;
}

void SaveDeltaHelper::applyLuckyPackDeltas(Awards awards) {
    opened(&Change::collectiblesChange).luckyPackDeltas = std::move(awards);
}

void SaveDeltaHelper::applyCollectibleItemAwardDeltas(Awards awards) {
    opened(&Change::collectiblesChange).collectibleItemAwardDeltas = std::move(awards);
}

void SaveDeltaHelper::tradeInCollectibleSet(const std::string& slotId) {
    opened(&Change::collectiblesChange).collectedSlotId = slotId;
}

void SaveDeltaHelper::applyCollectiblesTelemetryData(std::vector<proto::TelemetryData> data) {
    opened(&Change::collectiblesChange).telemetry = std::move(data);
}

void SaveDeltaHelper::beginAgeCheckChange(std::uint32_t age, double timestamp) {
    open(Change::AGE_CHECK, &Change::ageCheckChange) = {.age = age, .timestamp = toInt64(timestamp)};
}

void SaveDeltaHelper::beginUserRatingChange(bool isRated, const std::string& appVersion, double timestamp,
                                            std::optional<bool> isLiked) {
    proto::UserRatingChange& rating = open(Change::USER_RATING, &Change::userRatingChange);
    rating = {.isRated = isRated, .appVersion = appVersion, .timestamp = toInt64(timestamp)};
    if (isLiked)
        rating.isLiked = *isLiked;
}

void SaveDeltaHelper::beginFirsttimeSeenChange(std::uint32_t id) {
    open(Change::FIRSTTIME_SEEN, &Change::firsttimeSeenChange) = {.newlySeen = {id}};
}

void SaveDeltaHelper::beginDebugGiveCoinsChange(double amount) {
    open(Change::DEBUG_GIVE_COINS, &Change::debugGiveCoinsChange,
         {toAward(AWARD_COINS, amount)}) = {.amount = toInt32(amount)};
}

void SaveDeltaHelper::beginDebugGiveXpChange(double amount) {
    open(Change::DEBUG_GIVE_XP, &Change::debugGiveXpChange) = {.amount = toInt32(amount)};
}

void SaveDeltaHelper::beginDebugGiveDiamondsChange(double amount) {
    open(Change::DEBUG_GIVE_PREMIUM_CURRENCY, &Change::debugGivePremiumCurrencyChange,
         {toAward(AWARD_DIAMONDS, amount)}) = {.amount = toInt32(amount)};
}

void SaveDeltaHelper::applyBetAward(const std::string& name, double amount) {
    opened(&Change::spinChange).awards.push_back(toAward(name, amount));
}

void SaveDeltaHelper::applySpinAward(const std::string& name, double amount) {
    opened(&Change::spinChange);
    const auto known = std::ranges::find(_spinAwards, name, &std::pair<std::string, double>::first);
    if (known == _spinAwards.end())
        _spinAwards.emplace_back(name, amount);
    else
        known->second += amount;
}

void SaveDeltaHelper::batchChange(Payment payment) {
    if (!_change) {
        platform::logWarn("Nothing to batch!  Please verify you started a new delta using nextDelta()");
        return;
    }
    _change->timestamp = nextTimestamp();
    for (const auto& [name, amount] : std::exchange(_spinAwards, {})) {
        _payment.push_back(toAward(name, amount));
        _change->spinChange.set().awards.push_back(_payment.back());
    }
    const Awards awards = std::exchange(_payment, {});
    _service->batchChange(*std::exchange(_change, std::nullopt));
    if (payment == Payment::now)
        for (const proto::Award& award : awards)
            _wallet->credit(award);
}

/// The server's time. Changes of one frame differ by a millisecond, since the server takes a save with the same bytes
/// as the last one for a repetition.
std::uint64_t SaveDeltaHelper::nextTimestamp() {
    constexpr std::uint64_t soonMs = 1000;
    const auto now = static_cast<std::uint64_t>(sorbel::ServerTime::instance().time());
    const bool isTaken = now <= _lastTimestamp && _lastTimestamp - now < soonMs;
    return _lastTimestamp = isTaken ? _lastTimestamp + 1 : now;
}

} // namespace brisnel
