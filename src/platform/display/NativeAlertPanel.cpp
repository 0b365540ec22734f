#include "platform/display/NativeLook.h"
#include "platform/display/NativePanel.h"
#include "platform/extension/NativeAlert.h"

namespace platform {

using namespace native;

namespace {

constexpr double width = 560, height = 300, margin = 28, titleHeight = 40, buttonWidth = 200, buttonHeight = 52;

void fillAlert(Container& panel) {
    const NativeAlert& alert = *NativeAlert::visible();
    constexpr double inner = width - 2 * margin;
    add(panel, makeCentredText(inner, titleHeight, alert.title(), 26), margin, margin, "nativeAlertTitle");
    add(panel, makeCentredText(inner, height - titleHeight - buttonHeight - 3 * margin, alert.message(), 18), margin,
        margin + titleHeight, "nativeAlertMessage");

    const auto button = makeButton(buttonWidth, buttonHeight, alert.button(), [] { NativeAlert::visible()->press(); });
    const double bottom = height - buttonHeight - margin;
    if (alert.otherButton().empty()) {
        add(panel, button, (width - buttonWidth) / 2, bottom, "nativeAlertButton");
        return;
    }
    const auto other =
        makeButton(buttonWidth, buttonHeight, alert.otherButton(), [] { NativeAlert::visible()->pressOther(); });
    add(panel, other, margin, bottom, "nativeAlertOtherButton");
    add(panel, button, width - margin - buttonWidth, bottom, "nativeAlertButton");
}

} // namespace

std::shared_ptr<NativePanel> makeAlertPanel(std::shared_ptr<NativeStage> stage) {
    return create<NativePanel>(
        std::move(stage),
        NativePanel::Content{"nativeAlert", width, height, NativeAlert::changed, NativeAlert::visible, fillAlert});
}

} // namespace platform
