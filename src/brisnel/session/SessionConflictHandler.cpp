/*
 * Warns of a session conflict with one alert at a time: the first call sets the flag, further
 * calls do nothing, and the alert's button clears it again.
 */
#include "brisnel/session/SessionConflictHandler.h"

#include "brisnel/common/events/AlertEvents.h"

namespace brisnel {

void SessionConflictHandler::showSessionConflictWarning() {
    if (std::exchange(_isWarning, true))
        return;
    bus().tell(ShowInGameAlert{{.title = "multiple_session_title",
                                .message = "multiple_session_message",
                                .buttonLabel = "multiple_session_button_label",
                                .buttonHandler = [this] { _isWarning = false; }}});
}

} // namespace brisnel
