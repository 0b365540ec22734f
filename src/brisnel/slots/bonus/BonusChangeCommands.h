#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/bonus/BonusChanges.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Saves the changes of bonus games, each kind in its own way.
class BonusChangeSaver {
public:
    /// Finds the machine that the change is for. False, and an error in the log, when none has such a bonus game.
    bool findMachine(const std::string& bonusModeId);

    void save(const BonusEntry& change);
    void save(const BonusDiceRoll& change);
    void save(const BonusSpin& change);
    void save(const BonusPick& change);
    void save(const BonusExit& change);
    void save(const BonusClear& change);

private:
    std::string _parentMode;
    std::string _parentSuite;
    Shared<SaveDeltaHelper> _saveHelper;
    Shared<PlayerStatsModel> _stats;
    Shared<BrisnelConfigModel> _catalogue;
};

template <class Change>
class BonusChangeCommand : public CommandOn<BonusChangeCommand<Change>, Change> {
public:
    void execute(const Change& change) override {
        if (_saver.findMachine(change.bonusModeId))
            _saver.save(change);
    }

private:
    BonusChangeSaver _saver;
};

} // namespace brisnel
