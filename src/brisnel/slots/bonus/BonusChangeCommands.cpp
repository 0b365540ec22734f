#include "brisnel/slots/bonus/BonusChangeCommands.h"

namespace brisnel {

void SendEnterBonusModeChangeCommand::save(const std::string& machine, const std::string& suite) {
    saveHelper->beginEnterBonusModeChange(machine, suite, *stats->getSlot(machine)->bonusModeState);
    saveHelper->batchChange();
}

void SendFreeSpinDiceRollChangeCommand::save(const std::string& machine, const std::string& suite) {
    saveHelper->beginFreeSpinDiceRollChange(machine, suite, change.bonusModeId, change.die1, change.die2,
                                            change.diamondCost);
    saveHelper->batchChange();
}

void SendFreeSpinBonusSpinChangeCommand::save(const std::string& machine, const std::string& suite) {
    saveHelper->beginFreeSpinBonusSpinChange(machine, suite, change.bonusModeId, change.awards, change.retrigger);
    saveHelper->batchChange();
}

void SendPickerBonusPickChangeCommand::save(const std::string& machine, const std::string& suite) {
    saveHelper->beginPickerBonusPickChange(machine, suite, change.bonusModeId, change.level, change.index,
                                           change.choice, change.advance, change.awards);
    saveHelper->batchChange();
}

void SendExitBonusModeChangeCommand::save(const std::string& machine, const std::string& suite) {
    saveHelper->beginExitBonusModeChange(machine, suite, change.bonusModeId, change.commitAward, change.awards,
                                         change.modeSubtype);
    saveHelper->batchChange(change.payment);
    saveHelper->flush();
}

void ClearBonusModeStateCommand::save(const std::string& machine, const std::string&) {
    stats->getSlot(machine)->bonusModeState = nullptr;
}

void MapBonusModeEvents::execute() {
    on<SendEnterBonusModeChangeCommand, BonusChangeEvent<BonusEntry>>(BonusEntry::TYPE);
    on<SendFreeSpinDiceRollChangeCommand, BonusChangeEvent<BonusDiceRoll>>(BonusDiceRoll::TYPE);
    on<SendFreeSpinBonusSpinChangeCommand, BonusChangeEvent<BonusSpin>>(BonusSpin::TYPE);
    on<SendPickerBonusPickChangeCommand, BonusChangeEvent<BonusPick>>(BonusPick::TYPE);
    on<SendExitBonusModeChangeCommand, BonusChangeEvent<BonusExit>>(BonusExit::TYPE);
    on<ClearBonusModeStateCommand, BonusChangeEvent<BonusClear>>(BonusClear::TYPE);
}

} // namespace brisnel
