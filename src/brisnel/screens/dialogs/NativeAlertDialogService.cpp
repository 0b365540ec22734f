#include "brisnel/screens/dialogs/NativeAlertDialogService.h"

#include "platform/runtime/Loop.h"

namespace brisnel {

NativeAlertDialogService::NativeAlertDialogService() : _alert(Extension::open("com.ombrix.nativealert")) {
    if (_alert)
        _alert->status.add(bound<&NativeAlertDialogService::onAnswered>(this));
}

void NativeAlertDialogService::show(const Alert& alert) {
    if (_alert)
        _alert->call("show", {alert.title, alert.message, alert.buttonLabel, alert.button2Label});
}

bool NativeAlertDialogService::hide() {
    return !_alert || _alert->call("hide").boolean();
}

void NativeAlertDialogService::onAnswered(const std::string& button, const std::string&) {
    // The next alert has to come whatever the handler throws. One that the handler asks for goes behind those waiting.
    Loop::current().guard([&] {
        if (const auto& handler = button == "pressed" ? shown().buttonHandler : shown().button2Handler)
            handler();
    });
    showNext();
}

} // namespace brisnel
