#pragma once

#include "brisnel/screens/dialogs/AlertQueue.h"
#include "brisnel/ui/PlainDialog.h"
#include "platform/context/Command.h"

namespace brisnel {

/// Takes the place of the operating system's alerts where a mobile build runs on a desktop, which has none: shows them
/// in the game.
class DesktopAlertDialogService : public Described<DesktopAlertDialogService, AlertQueue> {
protected:
    void show(const Alert& alert) override;
    bool hide() override;

private:
    void answer(std::function<void()> handler);

    std::shared_ptr<PlainDialog> _dialog;
};

class ShowDesktopAlertDialogCommand : public CommandOn<ShowDesktopAlertDialogCommand, ShowNativeAlert> {
public:
    void execute(const ShowNativeAlert& alert) override { _alerts->add(alert); }

private:
    Shared<DesktopAlertDialogService> _alerts;
};

} // namespace brisnel
