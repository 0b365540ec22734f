#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Finds the machine that a change of a bonus game is for.
class BaseBonusModeChangeCommand : public platform::Described<BaseBonusModeChangeCommand, platform::Command> {
protected:
    /// Each kind of change is saved in its own way.
    void save(const BonusEntry& change);
    void save(const BonusDiceRoll& change);
    void save(const BonusSpin& change);
    void save(const BonusPick& change);
    void save(const BonusExit& change);
    void save(const BonusClear& change);

    /// False, and an error in the log, when no machine has such a bonus game.
    bool findMachine(const std::string& bonusModeId);

private:
    std::string _parentMode;
    std::string _parentSuite;
    platform::Shared<SaveDeltaHelper> _saveHelper;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<BrisnelConfigModel> _catalogue;
};

template <class Change>
class BonusChangeCommand : public platform::Described<BonusChangeCommand<Change>, BaseBonusModeChangeCommand> {
public:
    explicit BonusChangeCommand(const sorbel::EventOf<Change>& event) : _change(event.content) {}

    void execute() override {
        if (this->findMachine(_change.bonusModeId))
            this->save(_change);
    }

private:
    const Change& _change;
};

} // namespace brisnel
