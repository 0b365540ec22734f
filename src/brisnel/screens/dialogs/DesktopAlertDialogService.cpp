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

platform::NativeStage& window() {
    return *platform::DisplayList::current()->nativeStage();
}

} // namespace

void DesktopAlertDialogService::show(const BrisnelDialogEvent& event) {
    window().dispatchEvent(platform::Event(SplashEvents::REMOVE_INIT_SPLASH));
    _requests.push(event.content);
    if (_requests.size() == 1)
        showFirst();
}

void DesktopAlertDialogService::showFirst() {
    const BrisnelDialogEvent::Content& request = _requests.front();
    std::vector<PlainDialog::Button> buttons{{request.buttonLabel, [this, handler = request.buttonHandler] {
                                                  closeFirst();
                                                  if (handler)
                                                      platform::after(handlerDelay, handler);
                                              }}};
    if (sorbel::BuildGlobalProperties::isDevelopment()) {
        buttons.push_back({"Copy Message", [message = request.message] { window().copyText(message); }});
        if (request.buttonHandler)
            buttons.push_back({"Cancel", [this] { closeFirst(); }});
    }
    _dialog = platform::create<PlainDialog>(request.title, request.message, std::move(buttons));
}

void DesktopAlertDialogService::closeFirst() {
    std::exchange(_dialog, nullptr)->close();
    _requests.pop();
    if (!_requests.empty())
        showFirst();
}

} // namespace brisnel
