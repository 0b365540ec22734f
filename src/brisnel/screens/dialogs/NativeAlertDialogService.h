/*
 * Passes queued alerts to a platform extension and moves the queue on when the extension reports
 * an answer.
 */
#pragma once

#include "brisnel/screens/dialogs/AlertQueue.h"
#include "platform/context/Command.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Has the operating system show its alerts.
class NativeAlertDialogService : public Described<NativeAlertDialogService, AlertQueue> {
public:
    NativeAlertDialogService();

protected:
    void show(const Alert& alert) override;
    bool hide() override;

private:
    // Any word but "pressed" counts as the second button. The handler is read from the front
    // alert, so it runs before showNext() drops that one.
    void onAnswered(const std::string& button, const std::string&);

    // Null if the extension can't be opened: show() then does nothing.
    std::shared_ptr<Extension> _alert;
};

class ShowNativeAlertDialogCommand : public CommandOn<ShowNativeAlertDialogCommand, ShowNativeAlert> {
public:
    void execute(const ShowNativeAlert& alert) override { _alerts->add(alert); }

private:
    Shared<NativeAlertDialogService> _alerts;
};

} // namespace brisnel
