#include "platform/extension/PushNotification.h"

#include "platform/display/NativeLook.h"
#include "platform/extension/PushMessages.h"
#include "platform/runtime/Translation.h"

namespace platform {
namespace {

constexpr double notificationWidth = 520, notificationHeight = 200;

void fillNotification(Container& panel) {
    constexpr double margin = 24, buttonHeight = 56, buttonWidth = 220;
    constexpr double bottom = notificationHeight - margin - buttonHeight;
    const auto addButton = [&](const std::string& label, bool isTapped, double x, const char* name) {
        const auto answer = [isTapped] { PushMessages::current()->answer(isTapped); };
        native::add(panel, native::makeButton(buttonWidth, buttonHeight, label, answer), x, bottom, name);
    };
    native::add(panel,
                native::makeCentredText(notificationWidth - 2 * margin, bottom - 2 * margin,
                                        PushMessages::current()->shown(), 24),
                margin, margin, "pushText");
    addButton(translated("Later"), false, margin, "pushLater");
    addButton(translated("Open the game"), true, notificationWidth - margin - buttonWidth, "pushOpen");
}

} // namespace

std::shared_ptr<NativePanel> makePushNotification(std::shared_ptr<NativeStage> stage) {
    return create<NativePanel>(
        std::move(stage),
        NativePanel::Content{"pushNotification", notificationWidth, notificationHeight, PushMessages::changed,
                             [] { return PushMessages::current() && !PushMessages::current()->shown().empty(); },
                             fillNotification});
}

} // namespace platform
