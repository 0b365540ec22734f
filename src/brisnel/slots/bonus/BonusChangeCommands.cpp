/*
 * Turns the steps of a bonus game into records for the save helper, each stamped with the ids of
 * the machine and its suite. The command in the header calls findMachine first and saves when that
 * succeeds, so the save overloads take both ids as found. Entry reads the machine's bonusModeState
 * and clear drops it. Exit also flushes the records and leaves the coins won on the machine's slot
 * model.
 */
#include "brisnel/slots/bonus/BonusChangeCommands.h"

#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "platform/core/Log.h"
#include "proto/SaveChange.h"

namespace brisnel {

// The machine's id is stored before its suite is checked, so after a false return _parentMode has
// changed while _parentSuite still has its former value.
bool BonusChangeSaver::findMachine(const std::string& bonusModeId) {
    _parentMode = _catalogue->getParentSlotIdForBonusMode(bonusModeId);
    const proto::SuiteConfig* const suite = _catalogue->getSuiteForSlot(_parentMode);
    if (!suite) {
        logError("No machine has the bonus mode {}", bonusModeId);
        return false;
    }
    _parentSuite = suite->id;
    return true;
}

void BonusChangeSaver::save(const BonusEntry&) {
    // The state comes from the slot model and not from the change. It is dereferenced unchecked,
    // so it must be set before the entry is told, as enterBonus does.
    _saveHelper->record(
        proto::EnterBonusModeChange{.machineId = _parentMode,
                                    .suiteId = _parentSuite,
                                    .state = BonusStateHelper::toProto(*_stats->getSlot(_parentMode)->bonusModeState)});
}

void BonusChangeSaver::save(const BonusDiceRoll& change) {
    _saveHelper->record(proto::FreeSpinDiceRollChange{.machineId = _parentMode,
                                                      .suiteId = _parentSuite,
                                                      .modeId = change.bonusModeId,
                                                      .dieResult_1 = change.die1,
                                                      .dieResult_2 = change.die2,
                                                      .diamondCost = change.diamondCost});
}

void BonusChangeSaver::save(const BonusSpin& change) {
    _saveHelper->record(proto::FreeSpinBonusChange{.machineId = _parentMode,
                                                   .suiteId = _parentSuite,
                                                   .modeId = change.bonusModeId,
                                                   .awards = change.awards,
                                                   .retrigger = change.retrigger});
}

void BonusChangeSaver::save(const BonusPick& change) {
    _saveHelper->record(
        proto::PickerBonusPickChange{.machineId = _parentMode,
                                     .suiteId = _parentSuite,
                                     .modeId = change.bonusModeId,
                                     .pickerLevel = change.level,
                                     .pickerIndex = change.index,
                                     .choice = change.choice,
                                     .advance = change.advance,
                                     .awards = BonusStateHelper::generateProtoAwardsFromPickerAwards(change.awards)});
}

void BonusChangeSaver::save(const BonusExit& change) {
    proto::ExitBonusModeChange exit{.machineId = _parentMode,
                                    .suiteId = _parentSuite,
                                    .modeId = change.bonusModeId,
                                    .commitAward = change.commitAward,
                                    .awards = change.awards};
    // An empty subtype is left out, so the field then stays as the record's default has it.
    if (!change.modeSubtype.empty())
        exit.modeSubtype = change.modeSubtype;
    _saveHelper->record(std::move(exit));
    // Has to follow the record, so that the exit is among what is flushed.
    _saveHelper->flush();
    // A reference to the model's own field, reset first so that coins of an earlier game don't add
    // up with these. Coin awards of 100 and 50 leave 150, and a game without coins leaves 0.
    double& coins = _stats->getSlot(_parentMode)->lastBonusCoins = 0;
    for (const proto::Award& award : change.awards)
        if (award.name == CommonIdentifiers::AWARD_COINS)
            coins += amountOf(award);
}

void BonusChangeSaver::save(const BonusClear&) {
    _stats->getSlot(_parentMode)->bonusModeState = nullptr;
}

} // namespace brisnel
