#include "brisnel/session/SessionConflictHandler.h"

#include "brisnel/common/events/BrisnelDialogEvent.h"

namespace brisnel {

void SessionConflictHandler::showSessionConflictWarning() {
    if (std::exchange(_isWarning, true))
        return;
    bus().dispatchEvent(
        BrisnelDialogEvent(BrisnelDialogEvent::IN_GAME_ALERT, {.title = "multiple_session_title",
                                                               .message = "multiple_session_message",
                                                               .buttonLabel = "multiple_session_button_label",
                                                               .buttonHandler = [this] { _isWarning = false; }}));
}

} // namespace brisnel
