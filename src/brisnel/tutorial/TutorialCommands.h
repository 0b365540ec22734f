#pragma once

#include "brisnel/common/DialogQueue.h"
#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/common/events/TutorialEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/tutorial/TutorialView.h"
#include "platform/context/Command.h"

namespace brisnel {

/// What the player has met for the first time stays known, on the server, too.
class MarkTutorialSeenCommand : public CommandOn<MarkTutorialSeenCommand, MarkTutorialSeen> {
public:
    void execute(const MarkTutorialSeen& event) override;

private:
    Shared<PlayerStatsModel> _stats;
    Shared<SaveDeltaHelper> _changes;
};

/// Each machine has something of its own to tell.
class ExplainMachineCommand : public CommandOn<ExplainMachineCommand, MachineEntered> {
public:
    void execute(const MachineEntered& event) override { bus().tell(ShowTutorial{event.machine.modeId}); }
};

/// Does what is to happen when the player meets something, the first time.
class ShowTutorialPopupCommand : public CommandOn<ShowTutorialPopupCommand, ShowTutorial> {
public:
    void execute(const ShowTutorial& event) override;

private:
    /// The last outcome of each kind counts, and every "until".
    void read(const proto::FirstTimeResult& outcome);
    void show();

    Tutorial _tutorial;
    std::string _ride;
    Shared<FirstTimeConfigModel> _firstTimes;
    Shared<PlayerStatsModel> _stats;
    Shared<DialogQueue> _dialogs;
};

} // namespace brisnel
