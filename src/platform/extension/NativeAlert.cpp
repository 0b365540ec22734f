#include "platform/extension/NativeAlert.h"

namespace platform {

NativeAlert::NativeAlert() {
    add("show", 3, [this](std::span<const Value> arguments) -> Value {
        _title = arguments[0].text();
        _message = arguments[1].text();
        _button = arguments[2].text();
        _visible = this;
        return {};
    });
}

NativeAlert::~NativeAlert() {
    if (_visible == this)
        _visible = nullptr;
}

void NativeAlert::press() {
    _visible = nullptr;
    report("pressed");
}

} // namespace platform
