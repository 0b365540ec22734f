#include "brisnel/session/SessionConflictHandler.h"

#include "brisnel/common/events/BrisnelDialogEvent.h"

namespace brisnel {

void SessionConflictHandler::showSessionConflictWarning() {
    if (std::exchange(_isWarning, true))
        return;
    bus().dispatchEvent(BrisnelDialogEvent(BrisnelDialogEvent::IN_GAME_ALERT,
                                           {"multiple_session_title", "multiple_session_message",
                                            "multiple_session_button_label", [this] { _isWarning = false; }}));
}

} // namespace brisnel
