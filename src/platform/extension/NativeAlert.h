#pragma once

#include "platform/core/Signal.h"
#include "platform/extension/Extension.h"

namespace platform {

/// The operating system's own alert: a title, a message and one button. "show" brings it up, and the status "pressed"
/// tells that the player has pressed the button.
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
    /// What the player does.
    void press();

private:
    static void show(NativeAlert* alert);

    static inline NativeAlert* _visible = nullptr;

    std::string _title;
    std::string _message;
    std::string _button;
};

} // namespace platform
