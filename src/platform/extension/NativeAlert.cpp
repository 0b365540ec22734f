#include "platform/extension/NativeAlert.h"

namespace platform {

NativeAlert::NativeAlert() {
    add("show", 3, [this](std::span<const Value> arguments) -> Value {
        _title = arguments[0].text();
        _message = arguments[1].text();
        _button = arguments[2].text();
        show(this);
        return {};
    });
}

NativeAlert::~NativeAlert() {
    if (_visible == this)
        show(nullptr);
}

void NativeAlert::press() {
    show(nullptr);
    report("pressed");
}

void NativeAlert::show(NativeAlert* alert) {
    _visible = alert;
    changed.dispatch();
}

} // namespace platform
