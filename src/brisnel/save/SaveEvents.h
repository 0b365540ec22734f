#pragma once

#include "platform/core/Named.h"

namespace brisnel {

// What comes of sending the player's changes. The status is that of the server's answer, and 0 when none came.

struct NothingToSave : Named<"SaveResponseEvent_NOTHING_TO_SAVE"> {};
struct ChangesSaved {
    static constexpr const char* TYPE = "SaveResponseEvent_SAVE_RESPONSE_SAVE_SUCCESSFUL";
    int httpStatus = 0;
};
struct SavingFailed {
    static constexpr const char* TYPE = "SaveResponseEvent_SAVE_RESPONSE_SAVE_FAILED";
    int httpStatus = 0;
};

} // namespace brisnel
