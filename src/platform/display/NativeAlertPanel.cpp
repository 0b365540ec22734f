/*
 * Describes the device's alert to a NativePanel: which signal announces a change, how to ask
 * whether an alert is up, and how to fill the box. The panel does the showing and hiding.
 */
#include "platform/display/NativeLook.h"
#include "platform/display/NativePanel.h"
#include "platform/extension/NativeAlert.h"

namespace platform {

using namespace native;

namespace {

constexpr double alertWidth = 560, alertHeight = 300;

void fillAlert(Container& panel) {
    // Needs an alert to be there. NativePanel builds its content just after isWanted(), here
    // visible() itself, has said so.
    const NativeAlert& alert = *NativeAlert::visible();
    constexpr double margin = 28, titleHeight = 40, buttonWidth = 240, buttonHeight = 52;
    constexpr double inner = alertWidth - 2 * margin;
    add(panel, makeCentredText(inner, titleHeight, alert.title(), 26), margin, margin, "nativeAlertTitle");
    // The message gets 300 - 40 - 52 - 84 = 124 units, from 68 to 192, which leaves one margin
    // above the buttons at 220.
    add(panel, makeCentredText(inner, alertHeight - titleHeight - buttonHeight - 3 * margin, alert.message(), 18),
        margin, margin + titleHeight, "nativeAlertMessage");

    const auto button = makeButton(buttonWidth, buttonHeight, alert.button(), [] { NativeAlert::visible()->press(); });
    const double bottom = alertHeight - buttonHeight - margin;
    if (alert.otherButton().empty()) {
        // A single button is centred at 160; a pair stands at 28 and 292, with 24 between.
        add(panel, button, (alertWidth - buttonWidth) / 2, bottom, "nativeAlertButton");
        return;
    }
    const auto other =
        makeButton(buttonWidth, buttonHeight, alert.otherButton(), [] { NativeAlert::visible()->pressOther(); });
    add(panel, other, margin, bottom, "nativeAlertOtherButton");
    add(panel, button, alertWidth - margin - buttonWidth, bottom, "nativeAlertButton");
}

} // namespace

std::shared_ptr<NativePanel> makeAlertPanel(std::shared_ptr<NativeStage> stage) {
    return create<NativePanel>(std::move(stage),
                               NativePanel::Content{"nativeAlert", alertWidth, alertHeight, NativeAlert::changed,
                                                    NativeAlert::visible, fillAlert});
}

} // namespace platform
