#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/slots/bonus/BonusChangeEvent.h"
#include "platform/context/Command.h"
#include "platform/core/Log.h"
#include "sorbel/game/FeatureSetupCommand.h"

namespace brisnel {

/// Saves a change of a bonus game, for the machine that it belongs to.
template <class Change>
class BaseBonusModeChangeCommand : public platform::Described<BaseBonusModeChangeCommand<Change>, platform::Command> {
public:
    explicit BaseBonusModeChangeCommand(const BonusChangeEvent<Change>& event) : change(event.change) {}

    void execute() final {
        const std::string machine(_catalogue->getParentSlotIdForBonusMode(change.bonusModeId));
        if (const proto::SuiteConfig* const suite = _catalogue->getSuiteForSlot(machine))
            save(machine, suite->id);
        else
            platform::Logger("BonusModes").error("No machine has the bonus mode {}", change.bonusModeId);
    }

protected:
    virtual void save(const std::string& machine, const std::string& suite) = 0;

    const Change& change;
    platform::Shared<SaveDeltaHelper> saveHelper;
    platform::Shared<PlayerStatsModel> stats;

private:
    platform::Shared<BrisnelConfigModel> _catalogue;
};

class SendEnterBonusModeChangeCommand
    : public platform::Described<SendEnterBonusModeChangeCommand, BaseBonusModeChangeCommand<BonusEntry>> {
public:
    using Described::Described;

private:
    void save(const std::string& machine, const std::string& suite) override;
};

class SendFreeSpinDiceRollChangeCommand
    : public platform::Described<SendFreeSpinDiceRollChangeCommand, BaseBonusModeChangeCommand<BonusDiceRoll>> {
public:
    using Described::Described;

private:
    void save(const std::string& machine, const std::string& suite) override;
};

class SendFreeSpinBonusSpinChangeCommand
    : public platform::Described<SendFreeSpinBonusSpinChangeCommand, BaseBonusModeChangeCommand<BonusSpin>> {
public:
    using Described::Described;

private:
    void save(const std::string& machine, const std::string& suite) override;
};

class SendPickerBonusPickChangeCommand
    : public platform::Described<SendPickerBonusPickChangeCommand, BaseBonusModeChangeCommand<BonusPick>> {
public:
    using Described::Described;

private:
    void save(const std::string& machine, const std::string& suite) override;
};

class SendExitBonusModeChangeCommand
    : public platform::Described<SendExitBonusModeChangeCommand, BaseBonusModeChangeCommand<BonusExit>> {
public:
    using Described::Described;

private:
    void save(const std::string& machine, const std::string& suite) override;
};

class ClearBonusModeStateCommand
    : public platform::Described<ClearBonusModeStateCommand, BaseBonusModeChangeCommand<BonusClear>> {
public:
    using Described::Described;

private:
    void save(const std::string& machine, const std::string& suite) override;
};

/// The events by which bonus games have their state saved.
class MapBonusModeEvents : public platform::Described<MapBonusModeEvents, sorbel::FeatureSetupCommand> {
public:
    void execute() override;
};

} // namespace brisnel
