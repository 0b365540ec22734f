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
    _bus->on<BonusGameFailed>(bound<&MachineBonus::giveUp>(this));
    _bus->on<ScreenFailed>(bound<&MachineBonus::giveUp>(this));
}

// ---- Won by a spin

void MachineBonus::expect(const AwardSummary& awards) {
    const auto won = [&](std::string_view id) {
        const ActualAward* const sum = awards.getAwardSum(id);
        return sum ? static_cast<std::uint32_t>(sum->delta) : 0;
    };
    BonusModeStateData bonus;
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
    _pending = nullptr;
    if (bonus.modeId.empty())
        return;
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
    if (_bus->hasEventListener(Begin::TYPE)) {
        _bus->tell(Begin{std::move(request)});
        return;
    }
    logWarn("Nobody plays the bonus mode {}.", request.destModeId);
    giveUp();
}

void MachineBonus::giveUp() {
    if (std::exchange(_pending, nullptr))
        givenUp.dispatch();
}

void MachineBonus::beginFreeSpins(const IDataEvent& event) {
    if (!_pending)
        return;
    BonusRequest request = requestFor(*_pending);
    request.destModeId = event.get("freeSpinMode").text();
    request.spinsAwarded = static_cast<std::uint32_t>(event.get("freeSpinAwardCount").integer());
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
    BonusRequest request = requestFor(
        {.modeId = {}, .reelPositions = machine.lastResult()->reelPositions, .betLevel = machine.betLevel()});
    request.winAmount = machine.getTotalAward(CommonIdentifiers::AWARD_COINS);
    _bus->tell(BeginGamble{std::move(request)});
}

// ---- Left in the middle

bool MachineBonus::takeUp() {
    _pending = _slot->bonusModeState;
    return isPending();
}

void MachineBonus::resume() {
    if (!_pending)
        return;
    const auto* const freeSpins = std::get_if<FreeSpinModeTypeData>(&_pending->data);
    if (!freeSpins) {
        beginPickerGame();
    } else if (freeSpins->remainingSpins == 0) {
        clearSpentFreeSpins();
    } else {
        BonusRequest request = requestFor(*_pending);
        request.spinsAwarded = freeSpins->remainingSpins;
        request.alternatePopup = *_config.freespinSlotConfig->freeSpinType;
        request.die1 = freeSpins->die1Result;
        request.die2 = freeSpins->die2Result;
        begin<BeginFreeSpins>(std::move(request));
    }
}

void MachineBonus::clearSpentFreeSpins() {
    const std::string modeId = _pending->modeId;
    _bus->tell(BonusExit{{.modeId = modeId, .commitAward = false}});
    _bus->tell(BonusClear{modeId});
    giveUp();
}

} // namespace brisnel
