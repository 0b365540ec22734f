#pragma once

#include "proto/runtime/Message.h"

namespace proto {

/// Where players find help.
struct SupportConfig : Message<SupportConfig> {
    REQUIRED(string, faqUrl, 1);
    REQUIRED(string, forumUrl, 2);
    /// The game goes to the support page of its server instead.
    REQUIRED(string, contactUrl, 3);
    OPTIONAL(bool, hideContactUs, 4);
};

} // namespace proto
