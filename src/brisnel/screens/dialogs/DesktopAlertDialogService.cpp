/*
 * Shows each queued alert as a dialog in the game's own window. A press on an answering button
 * goes through answer(), which closes the dialog, brings up the next alert and runs the handler
 * later.
 */
#include "brisnel/screens/dialogs/DesktopAlertDialogService.h"

#include "brisnel/common/events/SplashEvents.h"
#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "platform/runtime/Timer.h"
#include "sorbel/core/BuildGlobalProperties.h"

namespace brisnel {
namespace {

/// What is tried again has some time to get better.
constexpr double handlerDelay = 2000;

NativeStage& window() {
    return *DisplayList::current()->nativeStage();
}

} // namespace

void DesktopAlertDialogService::show(const Alert& alert) {
    window().dispatchEvent(Event(SplashEvents::REMOVE_INIT_SPLASH));
    std::vector<PlainDialog::Button> buttons{
        {alert.buttonLabel, [this, handler = alert.buttonHandler] { answer(handler); }}};
    if (!alert.button2Label.empty())
        buttons.push_back({alert.button2Label, [this, handler = alert.button2Handler] { answer(handler); }});
    if (BuildGlobalProperties::isDevelopment()) {
        buttons.push_back({"Copy Message", [message = alert.message] { window().copyText(message); }});
        // Without a handler the first button already does no more than close, so a way out is
        // added only where there is one.
        if (alert.buttonHandler)
            buttons.push_back({"Cancel", [this] { answer(nullptr); }});
    }
    _dialog = create<PlainDialog>(alert.title, alert.message, std::move(buttons));
}

bool DesktopAlertDialogService::hide() {
    std::exchange(_dialog, nullptr)->close();
    return true;
}

// Takes the handler by value, since the dialog and the alert that hold it go before it runs.
// hide() has to come first: showNext() may put a new dialog into _dialog.
void DesktopAlertDialogService::answer(std::function<void()> handler) {
    hide();
    showNext();
    if (handler)
        after(handlerDelay, std::move(handler));
}

} // namespace brisnel
