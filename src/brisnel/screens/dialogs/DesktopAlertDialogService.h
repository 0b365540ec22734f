#pragma once

#include "brisnel/common/events/BrisnelDialogEvent.h"
#include "brisnel/ui/PlainDialog.h"
#include "platform/context/Command.h"

#include <queue>

namespace brisnel {

/// Takes the place of the operating system's alerts where a mobile build runs on a desktop, which has none: shows them
/// in the game, one after the other.
class DesktopAlertDialogService : public platform::Described<DesktopAlertDialogService, platform::Object> {
public:
    void show(const BrisnelDialogEvent& event);

private:
    void showFirst();
    void closeFirst();

    /// The first one is on the screen.
    std::queue<BrisnelDialogEvent::Content> _requests;
    std::shared_ptr<PlainDialog> _dialog;
};

class ShowDesktopAlertDialogCommand : public platform::Described<ShowDesktopAlertDialogCommand, platform::Command> {
public:
    explicit ShowDesktopAlertDialogCommand(const BrisnelDialogEvent& event) : _event(event) {}

    void execute() override { _alerts->show(_event); }

private:
    const BrisnelDialogEvent& _event;
    platform::Shared<DesktopAlertDialogService> _alerts;
};

} // namespace brisnel
