/*
 * Raises a native alert with localized texts and a single button, and goes home from that button
 * if need be.
 */
#include "brisnel/init/TellOfFailedScreenCommand.h"

#include "brisnel/common/events/AlertEvents.h"

namespace brisnel {

void TellOfFailedScreenCommand::execute() {
    // The loading screen would cover a dialog of the game.
    bus().tell(ShowNativeAlert{{.title = _texts->getText("base_alert_screen_error_title"),
                                .message = _texts->getText("base_alert_screen_error_message"),
                                .buttonLabel = _texts->getText("base_alert_dismiss_action"),
                                .buttonHandler = [navigation = _navigation] {
                                    // Asked when the button is pressed, not when the alert goes
                                    // up, so a screen that has come meanwhile is left alone.
                                    if (!navigation->hasScreen())
                                        navigation->goHome();
                                }}});
}

} // namespace brisnel
