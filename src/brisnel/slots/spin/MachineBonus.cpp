/*
 * Carries a bonus game from the spin that wins it to the event that begins it. What expect finds
 * is held in _pending; save writes it to the slot model, and takeUp reads it back from there, so
 * expect has to run before save. Free spins and picker games start through begin, which needs a
 * listener on the bus. When there is none, or a screen fails, _pending is dropped and putOff is
 * dispatched, while the slot keeps what was saved.
 */
#include "brisnel/slots/spin/MachineBonus.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/core/Log.h"
#include "sorbel/game/ScreenNavigationEvents.h"

namespace brisnel {

MachineBonus::MachineBonus(const MachineModeView& view)
    : _config(view.slotConfig()), _suiteId(view.suiteConfig().id),
      _slot(Shared<PlayerStatsModel>()->getSlot(_config.id)) {}

void MachineBonus::onCreated() {
    // A failed game sets _isGivenUp, so takeUp won't return it again. A failed screen only drops
    // _pending, and takeUp can still find the saved state.
    _bus->on<BonusGameFailed>(bound<&MachineBonus::giveUp>(this));
    _bus->on<ScreenFailed>(bound<&MachineBonus::putOffPending>(this));
}

// ---- Won by a spin

void MachineBonus::expect(const AwardSummary& awards) {
    // An award that is missing and one that sums to 0 both count as not won.
    const auto won = [&](std::string_view id) {
        const ActualAward* const sum = awards.getAwardSum(id);
        return sum ? static_cast<std::uint32_t>(sum->delta) : 0;
    };
    BonusModeStateData bonus;
    // The order decides when a spin wins more than one: 10 free spins together with a picker leave
    // only free spins pending, with remainingSpins at 10.
    if (const std::uint32_t spins = won(CommonIdentifiers::AWARD_FREESPINS)) {
        bonus.modeId = _config.freespinSlotConfig->id;
        bonus.data = FreeSpinModeTypeData{.remainingSpins = spins};
    } else if (won(CommonIdentifiers::AWARD_RAINMONEY)) {
        bonus.modeId = _config.rainingMoneyConfig->id;
        bonus.data = PickerModeTypeData();
    } else if (won(CommonIdentifiers::AWARD_ATW_PICKER)) {
        bonus.modeId = _config.atwPickerConfig->id;
        bonus.data = PickerModeTypeData();
    }
    // Dropped even when this spin has won nothing, so that isPending speaks of the latest spin.
    // _isGivenUp falls only when a new bonus is won.
    _pending = nullptr;
    if (bonus.modeId.empty())
        return;
    _isGivenUp = false;
    bonus.betLevel = _machine->evaluator().betLevel();
    bonus.reelPositions = awards.result()->reelPositions;
    _pending = std::make_shared<BonusModeStateData>(std::move(bonus));
}

/// So that it isn't lost when the game ends while the spin is still celebrated.
void MachineBonus::save() {
    if (!_pending)
        return;
    _slot->bonusModeState = _pending;
    _bus->tell(BonusEntry{_pending->modeId});
}

// ---- Its beginning

BonusRequest MachineBonus::requestFor(const BonusModeStateData& bonus) const {
    return {.srcModeId = _config.id,
            .destModeId = bonus.modeId,
            .suiteId = _suiteId,
            .betLevel = bonus.betLevel,
            .reelPositions = bonus.reelPositions};
}

template <class Begin>
void MachineBonus::begin(BonusRequest request) {
    // The request is moved only on the path that returns, so the warning below can still read
    // destModeId.
    if (_bus->hasEventListener(Begin::TYPE)) {
        _bus->tell(Begin{std::move(request)});
        return;
    }
    logWarn("Nobody plays the bonus mode {}.", request.destModeId);
    giveUp();
}

void MachineBonus::putOffPending() {
    // _pending is emptied before the dispatch: a listener that asks isPending hears false, and a
    // second failure dispatches nothing.
    if (std::exchange(_pending, nullptr))
        putOff.dispatch();
}

void MachineBonus::giveUp() {
    // Set before the dispatch, so that a listener of putOff that calls takeUp doesn't get the same
    // bonus back.
    _isGivenUp = true;
    putOffPending();
}

void MachineBonus::beginFreeSpins(const IDataEvent& event) {
    if (!_pending)
        return;
    BonusRequest request = requestFor(*_pending);
    // The event's mode replaces the pending one as the destination; bet level and reel positions
    // stay those of the winning spin.
    request.destModeId = event.get("freeSpinMode").text();
    request.alternatePopup = event.get("freeSpinPopupMode").text();
    begin<BeginFreeSpins>(std::move(request));
}

void MachineBonus::beginPickerGame() {
    if (!_pending || !std::holds_alternative<PickerModeTypeData>(_pending->data))
        return;
    if (_pending->modeId == _config.rainingMoneyConfig->id)
        begin<BeginRainingMoney>(requestFor(*_pending));
    else if (_pending->modeId == _config.atwPickerConfig->id)
        begin<BeginATWPicker>(requestFor(*_pending));
    else
        giveUp();
}

void MachineBonus::gamble() {
    const MachineModeEvaluator& machine = _machine->evaluator();
    // Built from the last result and not from _pending, which stays untouched. There has to be a
    // last result, and the request names no destination mode.
    BonusRequest request = requestFor(
        {.modeId = {}, .reelPositions = machine.lastResult()->reelPositions, .betLevel = machine.betLevel()});
    request.winAmount = machine.getTotalAward(CommonIdentifiers::AWARD_COINS);
    _bus->tell(BeginGamble{std::move(request)});
}

// ---- Left in the middle

bool MachineBonus::takeUp() {
    // Comes first, so that the slot's state is read after the exit and clearing of spent free
    // spins have been told.
    clearSpentFreeSpins();
    const auto& left = _slot->bonusModeState;
    const bool isPlayedHere = left && _catalogue->getParentSlotIdForBonusMode(left->modeId) == _config.id;
    _pending = isPlayedHere && !_isGivenUp ? left : nullptr;
    return isPending();
}

/// The game has ended just after the last one.
void MachineBonus::clearSpentFreeSpins() {
    const auto& left = _slot->bonusModeState;
    const auto* const freeSpins = left ? std::get_if<FreeSpinModeTypeData>(&left->data) : nullptr;
    if (!freeSpins || freeSpins->remainingSpins > 0)
        return;
    // Copied, because listeners to the events below may replace the state that left refers to. For
    // the same reason freeSpins isn't read after the first event. With 0 spins remaining, 12
    // played and 500 coins earned, the results show 500 and 12 before the exit; with no coins,
    // only exit and clearing are told.
    const std::string modeId = left->modeId;
    if (freeSpins->earnedCoins > 0 && modeId == _config.freespinSlotConfig->id)
        _bus->tell(ShowFreeSpinResults{.panelsPack = *_config.freespinSlotConfig->bonusPanelsPack,
                                       .coins = freeSpins->earnedCoins,
                                       .spins = freeSpins->playedSpins});
    _bus->tell(BonusExit{{.modeId = modeId, .commitAward = false}});
    _bus->tell(BonusClear{modeId});
}

void MachineBonus::resume() {
    if (!_pending)
        return;
    if (std::holds_alternative<FreeSpinModeTypeData>(_pending->data)) {
        BonusRequest request = requestFor(*_pending);
        // No presentation event names the popup here, so the configuration does; the destination
        // stays the saved mode.
        request.alternatePopup = *_config.freespinSlotConfig->freeSpinType;
        begin<BeginFreeSpins>(std::move(request));
    } else {
        beginPickerGame();
    }
}

} // namespace brisnel
