#pragma once

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Command.h"
#include "sorbel/core/DataEvent.h"

namespace brisnel {

/// The player has met something for the first time, of which nothing is shown.
class MarkTutorialSeenCommand : public platform::Described<MarkTutorialSeenCommand, platform::Command> {
public:
    explicit MarkTutorialSeenCommand(const sorbel::IDataEvent& event)
        : _id(static_cast<std::uint32_t>(event.get("id").integer())) {}

    void execute() override {
        FirstTimeFlagsModel& flags = *_stats->firstTimeFlagModel();
        if (flags.hasSeen(_id))
            return;
        flags.setSeenFlag(_id);
        _changes->record(proto::FirsttimeSeenChange{.newlySeen = {_id}});
    }

private:
    std::uint32_t _id;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<SaveDeltaHelper> _changes;
};

/// Each machine has something of its own to tell.
class ExplainMachineCommand : public platform::Described<ExplainMachineCommand, platform::Command> {
public:
    explicit ExplainMachineCommand(const sorbel::EventOf<MachineEntered>& event) : _modeId(event->machine.modeId) {}

    void execute() override;

private:
    std::string _modeId;
};

} // namespace brisnel
