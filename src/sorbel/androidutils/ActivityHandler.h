#pragma once

#include "platform/extension/Extension.h"

namespace sorbel {

/// Tells when an Android game has to pause: when it leaves the foreground, and also when its window loses the focus
/// there, as to a system dialog. It goes on only when the window has the focus again.
class ActivityHandler : public Described<ActivityHandler, Object> {
public:
    using Listener = Callback<void()>;

    static bool isSupported() { return true; }

    void initialize();
    void threadSleep(int ms);

    /// Without the device's own code, the runtime's notifications are passed on as they come.
    void hookAppActivateEvents(Listener activate, Listener deactivate);
    void unhookAppActivateEvents();

private:
    void watch(const char* action);
    void onActivate();
    void onDeactivate();
    void onStatus(const std::string& code, const std::string& level);

    std::shared_ptr<Extension> _extension;
    Listener _activate;
    Listener _deactivate;
    /// From the runtime's deactivation to its next activation, what the window reports counts for nothing.
    bool _isInBackground = false;
};

} // namespace sorbel
