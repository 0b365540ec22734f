#pragma once

#include "platform/core/Value.h"

namespace brisnel {

/// Has a message come to this device later, if the player lets the game send any. The server knows its text by the name
/// of the template.
struct SendPushMessage {
    static constexpr const char* TYPE = "PushEvents_pushMessage";
    std::string templateName;
    double delayMs = 0;
};

} // namespace brisnel
