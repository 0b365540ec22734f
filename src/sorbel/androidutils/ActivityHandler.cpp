/*
 * Joins two sources of pause and resume into one pair of listeners: the runtime's application
 * events and the status events of the native extension. With the extension open, the runtime's
 * activation only starts the watch, and the game resumes on "focusGain"; without it, onActivate()
 * calls the listener itself. initialize() has to come before hookAppActivateEvents(), which adds
 * the status listener only to an extension that is already open.
 */
#include "sorbel/androidutils/ActivityHandler.h"

#include "platform/runtime/Application.h"

namespace sorbel {

void ActivityHandler::initialize() {
    if (_extension)
        return;
    _extension = Extension::open("com.ombrix.androidutils", "ActivityHandler");
    if (!_extension)
        std::fputs("com.ombrix.androidutils FAILED to create extension context.\n", stderr);
}

void ActivityHandler::threadSleep(int ms) {
    if (_extension)
        _extension->call("Thread.sleep", {ms});
}

void ActivityHandler::hookAppActivateEvents(Listener activate, Listener deactivate) {
    // Kept before the events are hooked, since the handlers call both listeners without testing
    // them.
    _activate = std::move(activate);
    _deactivate = std::move(deactivate);
    Application& application = Application::current();
    application.addEventListener(Application::activate, bound<&ActivityHandler::onActivate>(this));
    application.addEventListener(Application::deactivate, bound<&ActivityHandler::onDeactivate>(this));
    application.addEventListener(Application::closing, bound<&ActivityHandler::onDeactivate>(this));
    if (_extension)
        _extension->status.add(bound<&ActivityHandler::onStatus>(this));
    watch("init");
}

void ActivityHandler::unhookAppActivateEvents() {
    watch("stop");
    Application& application = Application::current();
    application.removeEventListener(Application::activate, bound<&ActivityHandler::onActivate>(this));
    application.removeEventListener(Application::deactivate, bound<&ActivityHandler::onDeactivate>(this));
    application.removeEventListener(Application::closing, bound<&ActivityHandler::onDeactivate>(this));
    if (_extension)
        _extension->status.remove(bound<&ActivityHandler::onStatus>(this));
    // Emptied last, once the handlers that would call them are unhooked.
    _activate = nullptr;
    _deactivate = nullptr;
}

void ActivityHandler::watch(const char* action) {
    if (_extension)
        _extension->call("watchActivity", {action});
}

void ActivityHandler::onActivate() {
    _isInBackground = false;
    watch("start");
    if (!_extension)
        _activate();
}

void ActivityHandler::onDeactivate() {
    watch("stop");
    // The listener has to bear two calls in a row: "focusLost" may have called it just before the
    // game leaves the foreground.
    _deactivate();
    _isInBackground = true;
}

void ActivityHandler::onStatus(const std::string& code, const std::string& level) {
    if (_isInBackground || code != "ACTIVITY")
        return;
    if (level == "focusGain") {
        _activate();
    } else if (level == "focusLost") {
        _deactivate();
        watch("start");
    }
}

} // namespace sorbel
