#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// What a message says that comes to a device.
struct PushMessagesConfig : Message<PushMessagesConfig> {
    struct Translation : Message<Translation> {
        REQUIRED(string, language, 1);
        REQUIRED(string, text, 2);
    };
    struct PushMessage : Message<PushMessage> {
        REQUIRED(string, name, 1);
        REQUIRED(string, english, 2);
        REPEATED(Translation, translations, 3);
    };

    REPEATED(PushMessage, messages, 1);
};

} // namespace proto
