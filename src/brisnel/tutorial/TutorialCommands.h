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
class MarkTutorialSeenCommand : public platform::Described<MarkTutorialSeenCommand, platform::Command> {
public:
    explicit MarkTutorialSeenCommand(const sorbel::EventOf<MarkTutorialSeen>& event) : _id(event->id) {}

    void execute() override;

private:
    std::uint32_t _id;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<SaveDeltaHelper> _changes;
};

/// Each machine has something of its own to tell.
class ExplainMachineCommand : public platform::Described<ExplainMachineCommand, platform::Command> {
public:
    explicit ExplainMachineCommand(const sorbel::EventOf<MachineEntered>& event) : _modeId(event->machine.modeId) {}

    void execute() override { bus().dispatchEvent(sorbel::EventOf(ShowTutorial{_modeId})); }

private:
    std::string _modeId;
};

/// Does what is to happen when the player meets something, the first time.
class ShowTutorialPopupCommand : public platform::Described<ShowTutorialPopupCommand, platform::Command> {
public:
    explicit ShowTutorialPopupCommand(const sorbel::EventOf<ShowTutorial>& event) : _type(event->type) {}

    void execute() override;

private:
    /// Whether something lies over the screen already.
    bool isExplaining() const;
    /// The last outcome of each kind counts, and every "until".
    void read(const proto::FirstTimeResult& outcome);
    void show();

    std::string _type;
    Tutorial _tutorial;
    std::string _ride;
    platform::Shared<FirstTimeConfigModel> _firstTimes;
    platform::Shared<PlayerStatsModel> _stats;
    platform::Shared<DialogQueue> _dialogs;
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};

} // namespace brisnel
