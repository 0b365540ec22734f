#include "brisnel/slots/bonus/BonusChangeCommands.h"

#include "platform/core/Log.h"

namespace brisnel {

bool BaseBonusModeChangeCommand::findMachine(const std::string& bonusModeId) {
    _parentMode = _catalogue->getParentSlotIdForBonusMode(bonusModeId);
    const proto::SuiteConfig* const suite = _catalogue->getSuiteForSlot(_parentMode);
    if (!suite) {
        platform::logError("No machine has the bonus mode {}", bonusModeId);
        return false;
    }
    _parentSuite = suite->id;
    return true;
}

void BaseBonusModeChangeCommand::save(const BonusEntry&) {
    _saveHelper->beginEnterBonusModeChange(_parentMode, _parentSuite, *_stats->getSlot(_parentMode)->bonusModeState);
    _saveHelper->batchChange();
}

void BaseBonusModeChangeCommand::save(const BonusDiceRoll& change) {
    _saveHelper->beginFreeSpinDiceRollChange(_parentMode, _parentSuite, change.bonusModeId, change.die1, change.die2,
                                             change.diamondCost);
    _saveHelper->batchChange();
}

void BaseBonusModeChangeCommand::save(const BonusSpin& change) {
    _saveHelper->beginFreeSpinBonusSpinChange(_parentMode, _parentSuite, change.bonusModeId, change.awards,
                                              change.retrigger);
    _saveHelper->batchChange();
}

void BaseBonusModeChangeCommand::save(const BonusPick& change) {
    _saveHelper->beginPickerBonusPickChange(_parentMode, _parentSuite, change.bonusModeId, change.level, change.index,
                                            change.choice, change.advance, change.awards);
    _saveHelper->batchChange();
}

void BaseBonusModeChangeCommand::save(const BonusExit& change) {
    _saveHelper->beginExitBonusModeChange(_parentMode, _parentSuite, change.bonusModeId, change.commitAward,
                                          change.awards, change.modeSubtype);
    _saveHelper->batchChange(change.payment);
    _saveHelper->flush();
}

void BaseBonusModeChangeCommand::save(const BonusClear&) {
    _stats->getSlot(_parentMode)->bonusModeState = nullptr;
}

void MapBonusModeEvents::execute() {
    map<BonusEntry>();
    map<BonusDiceRoll>();
    map<BonusSpin>();
    map<BonusPick>();
    map<BonusExit>();
    map<BonusClear>();
}

} // namespace brisnel
