#pragma once

#include "platform/core/Event.h"

namespace brisnel {

/// Tells what came of sending the player's changes.
class SaveResponseEvent : public platform::Described<SaveResponseEvent, platform::Event> {
public:
    static constexpr const char* NOTHING_TO_SAVE = "SaveResponseEvent_NOTHING_TO_SAVE";
    static constexpr const char* SAVE_SUCCESSFUL = "SaveResponseEvent_SAVE_RESPONSE_SAVE_SUCCESSFUL";
    static constexpr const char* SAVE_FAILED = "SaveResponseEvent_SAVE_RESPONSE_SAVE_FAILED";
    /// The session is over; a new one begins.
    static constexpr const char* SAVE_PENDING_REAUTH = "SaveResponseEvent_SAVE_PENDING_REAUTH";

    explicit SaveResponseEvent(platform::EventType type, int httpStatus = -1, int attempt = 0)
        : Described(type), httpStatus(httpStatus), attempt(attempt) {}

    /// Of the server's answer; 0 when none came.
    const int httpStatus;
    /// Which of the save service's requests it is about.
    const int attempt;
};

} // namespace brisnel
