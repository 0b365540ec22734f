#include "platform/extension/NativeAlert.h"

namespace platform {

NativeAlert::NativeAlert() {
    add("show", 4, [this](std::span<const Value> arguments) -> Value {
        _title = arguments[0].text();
        _message = arguments[1].text();
        _button = arguments[2].text();
        _otherButton = arguments[3].text();
        show(this);
        return {};
    });
    add("hide", 0, [this](auto) -> Value {
        const bool isThere = _visible == this;
        if (isThere)
            show(nullptr);
        return isThere;
    });
}

NativeAlert::~NativeAlert() {
    if (_visible == this)
        show(nullptr);
}

void NativeAlert::answer(const char* status) {
    show(nullptr);
    report(status);
}

void NativeAlert::show(NativeAlert* alert) {
    _visible = alert;
    changed.dispatch();
}

} // namespace platform
