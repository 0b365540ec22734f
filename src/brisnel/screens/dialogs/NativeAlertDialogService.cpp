#include "brisnel/screens/dialogs/NativeAlertDialogService.h"

#include "platform/runtime/Loop.h"

namespace brisnel {

NativeAlertDialogService::NativeAlertDialogService() : _alert(platform::Extension::open("com.ombrix.nativealert")) {
    if (_alert)
        _alert->status.add(platform::bound<&NativeAlertDialogService::onPressed>(this));
}

void NativeAlertDialogService::handleNativeDialogEvent(const BrisnelDialogEvent& event) {
    _requests.push(event.content);
    if (_requests.size() == 1)
        showFirst();
}

void NativeAlertDialogService::showFirst() {
    if (!_alert)
        return;
    const auto& request = _requests.front();
    _alert->call("show", {request.title, request.message, request.buttonLabel});
}

void NativeAlertDialogService::onPressed() {
    // The next alert has to come whatever the handler throws. One that the handler asks for goes behind those waiting.
    platform::Loop::current().guard([this] {
        if (const auto& handler = _requests.front().buttonHandler)
            handler();
    });
    _requests.pop();
    if (!_requests.empty())
        showFirst();
}

} // namespace brisnel
