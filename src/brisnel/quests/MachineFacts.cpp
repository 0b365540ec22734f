#include "brisnel/quests/MachineFacts.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/events/QuestEvents.h"

namespace brisnel {

MachineFacts::MachineFacts() {
    _bus->on(bound<&MachineFacts::onMachineEntered>(this));
    _bus->on(bound<&MachineFacts::onSpinStarted>(this));
    _bus->on<SpinStopped>(bound<&MachineFacts::evaluateSpin>(this));
    _bus->on(bound<&MachineFacts::onSequenceEnded>(this));
    _bus->on<BeginRainingMoney>(bound(this, [this] { evaluateWith(QuestsConditionsModel::MINIGAME_RAINING_MONEY); }));
    _bus->on<BeginATWPicker>(bound(this, [this] { evaluateWith(QuestsConditionsModel::MINIGAME_PICKER); }));
    _bus->on(bound<&MachineFacts::onBonusGameEnded>(this));
    _bus->on<MachineLeft>(bound<&QuestsConditionsModel::endSpin>(_facts.get()));
}

void MachineFacts::onMachineEntered(const MachineEntered& event) {
    _isSpinToEvaluate = false;
    _facts->slotName = event.machine.modeId;
    _facts->minigameName = event.machine.isFreeSpins() ? QuestsConditionsModel::MINIGAME_FREESPINS : "";
}

/// Free spins are evaluated together, when they are over.
void MachineFacts::onSpinStarted(const SpinStarted& event) {
    if (!_switches->questsEnabled)
        return;
    if (!event.machine.isFreeSpins()) {
        _facts->startSpin();
        _facts->earnXp = event.cost.xp;
        _isSpinToEvaluate = true;
    }
    const ActualAward* const coins = event.awards.getAwardSum(CommonIdentifiers::AWARD_COINS);
    constexpr double bigWinInBets = 25, megaWinInBets = 50;
    _facts->coinsEarned = coins ? coins->delta : 0;
    _facts->winBig = _facts->coinsEarned >= bigWinInBets * static_cast<double>(event.cost.bet);
    _facts->winMega = _facts->coinsEarned >= megaWinInBets * static_cast<double>(event.cost.bet);
    _facts->simultaneousPaylineWins = numWins(event.awards);
    _facts->updateWinStreak(numWins(event.awards) > 0);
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

void MachineFacts::evaluateSpin() {
    if (std::exchange(_isSpinToEvaluate, false))
        _bus->tell(EvaluateQuestProgress{});
}

void MachineFacts::onBonusGameEnded(const BonusGameEnded& event) {
    _facts->coinsEarned = event.coinsEarned;
    _bus->tell(EvaluateQuestProgress{});
}

} // namespace brisnel
