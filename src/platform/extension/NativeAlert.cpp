#include "platform/extension/NativeAlert.h"

namespace platform {

NativeAlert::NativeAlert() {
    add("show", [this](const std::string& title, const std::string& message, const std::string& button,
                       const std::string& otherButton) {
        _title = title;
        _message = message;
        _button = button;
        _otherButton = otherButton;
        show(this);
    });
    add("hide", [this] {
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
