#include "brisnel/init/TellOfFailedScreenCommand.h"

#include "brisnel/common/events/BrisnelDialogEvent.h"

namespace brisnel {

void TellOfFailedScreenCommand::execute() {
    bus().dispatchEvent(BrisnelDialogEvent(BrisnelDialogEvent::IN_GAME_ALERT,
                                           {"base_alert_screen_error_title", "base_alert_screen_error_message",
                                            "base_alert_dismiss_action", [navigation = _navigation] {
                                                if (!navigation->hasScreen())
                                                    navigation->goHome();
                                            }}));
}

} // namespace brisnel
