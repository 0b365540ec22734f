#pragma once

#include "platform/core/Signal.h"
#include "platform/extension/Extension.h"

namespace platform {

/// The operating system's own alert: a title, a message, a button and maybe another one. "show" brings it up, and the
/// status "pressed" or "otherPressed" tells which button the player has pressed. "hide" takes it back, and answers
/// whether it was still there.
class NativeAlert : public Described<NativeAlert, Extension> {
public:
    NativeAlert();
    ~NativeAlert() override;

    /// The alert that the player sees; none when there is none.
    static NativeAlert* visible() { return _visible; }
    /// An alert has come up or gone.
    static inline Signal<> changed;

    const std::string& title() const { return _title; }
    const std::string& message() const { return _message; }
    const std::string& button() const { return _button; }
    /// Empty when there is no other button.
    const std::string& otherButton() const { return _otherButton; }

    // What the player does.
    void press() { answer("pressed"); }
    void pressOther() { answer("otherPressed"); }

private:
    void answer(const char* status);
    static void show(NativeAlert* alert);

    static inline NativeAlert* _visible = nullptr;

    std::string _title;
    std::string _message;
    std::string _button;
    std::string _otherButton;
};

} // namespace platform
