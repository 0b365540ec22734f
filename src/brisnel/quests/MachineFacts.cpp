#include "brisnel/quests/MachineFacts.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/QuestEvents.h"

namespace brisnel {
namespace {

/// Whoever comes back to free spins has won them before.
bool areNewFreeSpins(const MachineMode& machine, PlayerStatsModel& stats) {
    if (!machine.isFreeSpins())
        return false;
    const auto& bonus = stats.getSlot(machine.slotId)->bonusModeState;
    const auto* const freeSpins = bonus ? std::get_if<FreeSpinModeTypeData>(&bonus->data) : nullptr;
    return freeSpins && freeSpins->playedSpins == 0;
}

} // namespace

MachineFacts::MachineFacts() {
    _bus->on(bound<&MachineFacts::onMachineEntered>(this));
    _bus->on(bound<&MachineFacts::onSpinStarted>(this));
    _bus->on<SpinStopped>(bound<&MachineFacts::evaluateSpin>(this));
    _bus->on(bound<&MachineFacts::onSequenceEnded>(this));
    _bus->on<BeginRainingMoney>(bound(this, [this] { evaluateWith(QuestsConditionsModel::MINIGAME_RAINING_MONEY); }));
    _bus->on<BeginATWPicker>(bound(this, [this] { evaluateWith(QuestsConditionsModel::MINIGAME_PICKER); }));
    _bus->on(bound<&MachineFacts::onBonusGameEnded>(this));
    _bus->on<MachineLeft>(bound<&MachineFacts::evaluateSpin>(this));
}

/// The next machine is there before the last one goes, whose last spin belongs to that.
void MachineFacts::onMachineEntered(const MachineEntered& event) {
    evaluateSpin();
    _facts->slotName = event.machine.modeId;
    _facts->minigameName = areNewFreeSpins(event.machine, *_stats) ? QuestsConditionsModel::MINIGAME_FREESPINS : "";
}

void MachineFacts::onSpinStarted(const SpinStarted& event) {
    evaluateSpin();
    if (_switches->questsEnabled)
        _spin = event;
}

/// A spin that leads to a picker game counts together with that.
void MachineFacts::onSequenceEnded(const SpinSequenceEnded& event) {
    _bus->tell(ApplyQuestReward{});
    if (!event.awards.getAwardSum(CommonIdentifiers::AWARD_RAINMONEY) &&
        !event.awards.getAwardSum(CommonIdentifiers::AWARD_ATW_PICKER))
        evaluateSpin();
}

void MachineFacts::evaluateWith(const char* minigame) {
    _facts->minigameName = minigame;
    evaluateSpin();
}

/// The facts are those of a spin only while it is evaluated: a prize that is claimed meanwhile is none.
void MachineFacts::evaluateSpin() {
    const std::optional<SpinStarted> spin = std::exchange(_spin, std::nullopt);
    if (!spin)
        return;
    constexpr double bigWinInBets = 25, megaWinInBets = 50;
    const auto bet = static_cast<double>(spin->cost.bet);
    const ActualAward* const coins = spin->awards.getAwardSum(CommonIdentifiers::AWARD_COINS);
    _facts->startSpin();
    _facts->earnXp = spin->cost.xp;
    _facts->coinsEarned = coins ? coins->delta : 0;
    _facts->winBig = _facts->coinsEarned >= bigWinInBets * bet;
    _facts->winMega = _facts->coinsEarned >= megaWinInBets * bet;
    _facts->simultaneousPaylineWins = numWins(spin->awards);
    _facts->updateWinStreak(_facts->simultaneousPaylineWins > 0);
    _bus->tell(EvaluateQuestProgress{});
    _facts->endSpin();
}

/// Its spins were evaluated one by one.
void MachineFacts::onBonusGameEnded(const BonusGameEnded& event) {
    _facts->coinsEarned = event.coinsEarned;
    _bus->tell(EvaluateQuestProgress{});
}

} // namespace brisnel
