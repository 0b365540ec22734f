#include "brisnel/slots/spin/MachineBonus.h"

#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/core/Log.h"
#include "sorbel/game/ScreenNavigationEvents.h"

using namespace platform;

namespace brisnel {

MachineBonus::MachineBonus(const MachineModeView& view)
    : _config(view.slotConfig()), _suiteId(view.suiteConfig().id),
      _slot(Shared<PlayerStatsModel>()->getSlot(_config.id)) {}

void MachineBonus::onCreated() {
    for (const EventType& failure : {EventType(Request::FAILED_EVENT), sorbel::ScreenNavigationEvents::SCREEN_FAILED})
        _bus->addEventListener(failure, bound<&MachineBonus::giveUp>(this));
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

MachineBonus::Request::Content MachineBonus::contentFor(const BonusModeStateData& bonus) const {
    return {.srcModeId = _config.id,
            .destModeId = bonus.modeId,
            .suiteId = _suiteId,
            .betLevel = bonus.betLevel,
            .reelPositions = bonus.reelPositions};
}

void MachineBonus::request(const char* type, Request::Content content) {
    if (_bus->hasEventListener(type)) {
        _bus->dispatchEvent(Request(type, std::move(content)));
        return;
    }
    logWarn("Nobody plays the bonus mode {}.", content.destModeId);
    giveUp();
}

void MachineBonus::giveUp() {
    if (std::exchange(_pending, nullptr))
        givenUp.dispatch();
}

void MachineBonus::beginFreeSpins(const sorbel::IDataEvent& event) {
    if (!_pending)
        return;
    Request::Content content = contentFor(*_pending);
    content.destModeId = event.get("freeSpinMode").text();
    content.spinsAwarded = static_cast<std::uint32_t>(event.get("freeSpinAwardCount").integer());
    content.alternatePopup = event.get("freeSpinPopupMode").text();
    request(Request::TRIGGER_FREESPIN_EVENT, std::move(content));
}

void MachineBonus::beginPickerGame() {
    if (!_pending || !std::holds_alternative<PickerModeTypeData>(_pending->data))
        return;
    if (_pending->modeId == _config.rainingMoneyConfig->id)
        request(Request::TRIGGER_RAINMONEY_EVENT, contentFor(*_pending));
    else if (_pending->modeId == _config.atwPickerConfig->id)
        request(Request::TRIGGER_ATW_PICKER_EVENT, contentFor(*_pending));
    else
        giveUp();
}

void MachineBonus::gamble() {
    const MachineModeEvaluator& machine = _machine->evaluator();
    Request::Content content = contentFor(
        {.modeId = {}, .reelPositions = machine.lastResult()->reelPositions, .betLevel = machine.betLevel()});
    content.winAmount = machine.getTotalAward(CommonIdentifiers::AWARD_COINS);
    _bus->dispatchEvent(Request(Request::TRIGGER_GAMBLE_EVENT, std::move(content)));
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
        Request::Content content = contentFor(*_pending);
        content.spinsAwarded = freeSpins->remainingSpins;
        content.alternatePopup = *_config.freespinSlotConfig->freeSpinType;
        content.die1 = freeSpins->die1Result;
        content.die2 = freeSpins->die2Result;
        request(Request::TRIGGER_FREESPIN_EVENT, std::move(content));
    }
}

void MachineBonus::clearSpentFreeSpins() {
    const std::string modeId = _pending->modeId;
    _bus->tell(BonusExit{.bonusModeId = modeId});
    _bus->tell(BonusClear{modeId});
    giveUp();
}

} // namespace brisnel
