/*
 * Carries the state of a bonus mode into its message and back, and sums awards by name for such
 * messages. The state's variant holds the data of either a picker or free spins, and that decides
 * which part of the message toProto() fills. On the way back, fromProto() goes by the message's
 * mode type and checks it before it touches the state. Optional numbers are written only when they
 * aren't zero, and reading leaves alone what wasn't written.
 */
#include "brisnel/common/model/BonusModeStateData.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/ValueVerifiers.h"
#include "platform/core/Find.h"
#include "sorbel/core/Numbers.h"

#include <cmath>

namespace brisnel {
namespace {

using proto::BonusModeState;

/// Stands in for the awards of a picker game without any.
constexpr const char* fillerAward = "_dummyAward_";

// The name is only a view of the award's, so a sum mustn't outlive the awards that it was made
// from.
struct Sum {
    std::string_view name;
    double amount;
};

std::vector<proto::Award> toAwards(const std::vector<Sum>& sums) {
    std::vector<proto::Award> awards;
    for (const Sum& sum : sums)
        awards.push_back(toAward(sum.name, sum.amount));
    return awards;
}

double validPickerAmount(double amount, int errorId) {
    return CurrencyVerifier::validateCurrencyDelta(amount, CurrencyVerifier::Delta::pickerAward, errorId);
}

/// The state's data of that kind; made anew when it has another.
template <class T>
T& dataOf(BonusModeStateData& state) {
    // Data of the same kind is kept because the readers don't set every field: what the message
    // leaves out has to survive. Data of another kind is destroyed and begins with its defaults.
    T* const data = std::get_if<T>(&state.data);
    return data ? *data : state.data.emplace<T>();
}

template <class Field, class Number>
void setUnlessZero(Field& field, Number value) {
    if (value != 0)
        field = value;
}

/// What the message doesn't say stays.
template <class Field, class Number>
void readIfSaid(const Field& field, Number& value) {
    if (field.has())
        value = static_cast<Number>(*field);
}

proto::PickerState toProto(const PickerModeTypeData& picker) {
    std::vector<proto::Award> awards = BonusStateHelper::generateProtoAwardsFromPickerAwards(picker.awards);
    // An empty list goes out as one filler award worth "0". read() drops it by its name, so the
    // list comes back empty.
    if (awards.empty())
        awards.push_back({.name = fillerAward, .value = "0"});
    proto::PickerState message{.pickerLevel = picker.pickerLevel, .awards = std::move(awards)};
    setUnlessZero(message.paidTries, picker.paidTries);
    return message;
}

proto::FreeSpinState toProto(const FreeSpinModeTypeData& freeSpins) {
    proto::FreeSpinState message{.spinsRemaining = freeSpins.remainingSpins};
    setUnlessZero(message.die1Result, freeSpins.die1Result);
    setUnlessZero(message.die2Result, freeSpins.die2Result);
    setUnlessZero(message.spinsPlayed, freeSpins.playedSpins);
    setUnlessZero(message.retriggers, freeSpins.retriggersTriggered);
    setUnlessZero(message.coinsWon, static_cast<std::int64_t>(freeSpins.earnedCoins));
    return message;
}

void read(PickerModeTypeData& picker, const proto::PickerState& message) {
    picker.pickerLevel = message.pickerLevel;
    // The message has the whole list, so the awards replace the former ones instead of adding to
    // them.
    picker.awards.clear();
    for (const proto::Award& award : message.awards)
        if (award.name != fillerAward)
            picker.awards.push_back({award.name, parseNumber(award.value)});
    readIfSaid(message.paidTries, picker.paidTries);
}

void read(FreeSpinModeTypeData& freeSpins, const proto::FreeSpinState& message) {
    freeSpins.remainingSpins = message.spinsRemaining;
    // The dice are assigned without asking whether the message has them, unlike the three numbers
    // below.
    freeSpins.die1Result = message.die1Result;
    freeSpins.die2Result = message.die2Result;
    readIfSaid(message.spinsPlayed, freeSpins.playedSpins);
    readIfSaid(message.retriggers, freeSpins.retriggersTriggered);
    readIfSaid(message.coinsWon, freeSpins.earnedCoins);
}

} // namespace

void BonusStateHelper::pickerStateFromModel(const PickerModel& model, BonusModeStateData& state) {
    state.modeId = model.modeId;
    state.betLevel = model.betLevel;
    // This replaces the data as a whole, so paidTries falls back to its default. The reel
    // positions stay as they are.
    state.data = PickerModeTypeData{.pickerLevel = model.pickerLevel, .awards = model.awards};
}

BonusModeState BonusStateHelper::toProto(const BonusModeStateData& state) {
    BonusModeState message{.modeId = state.modeId};
    message.slotMachineState =
        proto::SlotMachineState{.betLevel = state.betLevel, .reelPositions = {.positions = state.reelPositions}};
    if (const auto* const picker = std::get_if<PickerModeTypeData>(&state.data)) {
        // The namespace is needed: inside this member function, a bare toProto would find only the
        // member, which takes the whole state.
        message.modeType = BonusModeState::PICKER;
        message.pickerState = brisnel::toProto(*picker);
    } else {
        message.modeType = BonusModeState::FREE_SPIN;
        // std::get throws if the data isn't that of free spins, so a state must have been given
        // its data before it is written.
        message.freeSpinState = brisnel::toProto(std::get<FreeSpinModeTypeData>(state.data));
    }
    return message;
}

bool BonusStateHelper::fromProto(BonusModeStateData& state, const BonusModeState& message) {
    const bool isPicker = message.modeType == BonusModeState::PICKER;
    const bool isFreeSpin = message.modeType == BonusModeState::FREE_SPIN;
    // A message of neither type is accepted only if the state has moved past the variant's first
    // alternative. Then the mode, reels and bet are updated and the data stays.
    const bool hasData = isPicker     ? message.pickerState.has()
                         : isFreeSpin ? message.freeSpinState.has()
                                      : state.data.index() != 0;
    // All reasons to refuse are tested before the first assignment, so the state is unchanged when
    // this returns false.
    if (!hasData || message.modeId.empty() || message.slotMachineState->reelPositions.positions.empty())
        return false;
    state.modeId = message.modeId;
    state.reelPositions = message.slotMachineState->reelPositions.positions;
    state.betLevel = message.slotMachineState->betLevel;
    if (isPicker)
        read(dataOf<PickerModeTypeData>(state), *message.pickerState);
    if (isFreeSpin)
        read(dataOf<FreeSpinModeTypeData>(state), *message.freeSpinState);
    return true;
}

std::vector<proto::Award>
BonusStateHelper::generateProtoAwardsFromPickerAwards(const std::vector<PickerAward>& awards) {
    std::vector<Sum> sums;
    for (const PickerAward& award : awards) {
        // Awards of one name become one sum, in the order in which the names first appear. Counts
        // of 2 and 3 for the same name are validated as 2 with error id 1, then as 5 with error id
        // 0.
        if (Sum* const known = findIn(sums, award.name, &Sum::name))
            known->amount = validPickerAmount(known->amount + award.count, 0);
        else
            sums.push_back({award.name, validPickerAmount(award.count, 1)});
    }
    return toAwards(sums);
}

std::vector<proto::Award> BonusStateHelper::generateProtoAwardsFromActualAwards(std::span<const ActualAward> awards) {
    std::vector<Sum> sums;
    for (const ActualAward& award : awards) {
        // The sum so far loses its fraction before each further delta, which is added whole: three
        // times 1.5 gives 1.5, then 1 + 1.5 = 2.5, then 2 + 1.5 = 3.5. These sums aren't validated
        // here.
        if (Sum* const known = findIn(sums, award.awardId, &Sum::name))
            known->amount = std::trunc(known->amount) + award.delta;
        else
            sums.push_back({award.awardId, award.delta});
    }
    return toAwards(sums);
}

} // namespace brisnel
