#pragma once

#include "brisnel/common/events/BrisnelDialogEvent.h"
#include "platform/context/Command.h"
#include "platform/extension/Extension.h"

#include <queue>

namespace brisnel {

/// Shows alerts of the operating system one after the other.
class NativeAlertDialogService : public platform::Described<NativeAlertDialogService, platform::Object> {
public:
    NativeAlertDialogService();

    void handleNativeDialogEvent(const BrisnelDialogEvent& event);

private:
    void showFirst();
    void onPressed();

    std::shared_ptr<platform::Extension> _alert;
    /// The first one is on the screen.
    std::queue<BrisnelDialogEvent::Content> _requests;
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
