#include "platform/extension/PushNotification.h"

#include "platform/display/NativeLook.h"
#include "platform/extension/PushMessages.h"
#include "platform/runtime/Translation.h"

namespace platform {
namespace {

constexpr double notificationWidth = 520, notificationHeight = 200;

} // namespace

PushNotification::PushNotification(std::shared_ptr<NativeStage> stage)
    : Described(std::move(stage), PushMessages::changed, "pushNotification", notificationWidth, notificationHeight) {}

bool PushNotification::isWanted() const {
    return PushMessages::current() && !PushMessages::current()->shown().empty();
}

void PushNotification::fill(Container& panel) const {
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

} // namespace platform
