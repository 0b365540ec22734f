/*
 * Registers a command for each kind of bonus game step. A command finds the machine from the
 * step's mode id, then picks a save overload by the step's type. What is recorded goes through one
 * helper that stamps the ids of machine and suite, and some overloads also change the slot model.
 */
#include "brisnel/common/Awards.h"
#include "brisnel/common/CommonIdentifiers.h"
#include "brisnel/common/Features.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/core/Log.h"

namespace brisnel {
namespace {

/// Saves one kind of step of a bonus game, for the machine that has the game.
template <class Step>
class BonusChangeCommand : public CommandOn<BonusChangeCommand<Step>, Step> {
public:
    void execute(const Step& step) override {
        const std::string& modeId = step.modeId;
        if (const auto machine = _stats->getSlot(std::string(_catalogue->getParentSlotIdForBonusMode(modeId))))
            save(step, *machine);
        else
            logError("No machine has the bonus mode {}", modeId);
    }

private:
    void save(const BonusEntry&, const SlotModel& machine) {
        // The state is dereferenced unchecked, so it must be on the machine before the entry is
        // told.
        record(proto::EnterBonusModeChange{.state = BonusStateHelper::toProto(*machine.bonusModeState)}, machine);
    }
    void save(const BonusRetry& retry, const SlotModel& machine) {
        record<proto::PickerBonusRetryChange>(retry, machine);
        // Counts the try in the running state too, if there is one. std::get throws when that
        // state belongs to another kind of game than a picker.
        if (machine.bonusModeState)
            ++std::get<PickerModeTypeData>(machine.bonusModeState->data).paidTries;
    }
    void save(const BonusExit& end, SlotModel& machine) {
        record<proto::ExitBonusModeChange>(end, machine);
        // Comes after the record, so that the exit itself is part of what is flushed.
        _changes->flush();
        // Starts again from zero, so the field holds the coins of this game alone. Collectible
        // awards go to the machine's lucky packs instead.
        machine.lastBonusCoins = 0;
        for (const proto::Award& award : end.awards)
            if (award.name == CommonIdentifiers::AWARD_COINS)
                machine.lastBonusCoins += amountOf(award);
            else if (award.name == CommonIdentifiers::AWARD_COLLECTIBLE)
                _stats->collectiblesProgress()->addLuckyPacks(machine.id, static_cast<std::int32_t>(amountOf(award)));
    }
    void save(const BonusClear&, SlotModel& machine) { machine.bonusModeState = nullptr; }
    // Takes the steps without an overload of their own: dice roll, spin and pick. Self names the
    // proto type to record, so the step is cut down to that base.
    template <class Other>
    void save(const Other& step, const SlotModel& machine) {
        record<typename Other::Self>(step, machine);
    }

    // Takes its change by value, so the ids are written to a copy and the step that was told stays
    // as it is.
    template <class Change>
    void record(Change change, const SlotModel& machine) {
        change.machineId = machine.id;
        change.suiteId = machine.suiteId;
        _changes->record(std::move(change));
    }

    Shared<SaveDeltaHelper> _changes;
    Shared<PlayerStatsModel> _stats;
    Shared<BrisnelConfigModel> _catalogue;
};

} // namespace

void MapBonusModeEvents::execute() {
    on<BonusChangeCommand<BonusEntry>>();
    on<BonusChangeCommand<BonusDiceRoll>>();
    on<BonusChangeCommand<BonusSpin>>();
    on<BonusChangeCommand<BonusPick>>();
    on<BonusChangeCommand<BonusRetry>>();
    on<BonusChangeCommand<BonusExit>>();
    on<BonusChangeCommand<BonusClear>>();
}

} // namespace brisnel
