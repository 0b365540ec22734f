#pragma once

#include "brisnel/screens/dialogs/AlertQueue.h"
#include "platform/context/Command.h"
#include "platform/extension/Extension.h"

namespace brisnel {

/// Has the operating system show its alerts.
class NativeAlertDialogService : public platform::Described<NativeAlertDialogService, AlertQueue> {
public:
    NativeAlertDialogService();

protected:
    void show(const BrisnelDialogEvent::Content& alert) override;
    bool hide() override;

private:
    void onAnswered(const std::string& button, const std::string&);

    std::shared_ptr<platform::Extension> _alert;
};

class ShowNativeAlertDialogCommand : public platform::Described<ShowNativeAlertDialogCommand, platform::Command> {
public:
    ShowNativeAlertDialogCommand(const BrisnelDialogEvent& event, std::shared_ptr<NativeAlertDialogService> service)
        : _event(event), _service(std::move(service)) {}

    void execute() override { _service->handleNativeDialogEvent(_event); }

private:
    const BrisnelDialogEvent& _event;
    std::shared_ptr<NativeAlertDialogService> _service;
};

} // namespace brisnel
