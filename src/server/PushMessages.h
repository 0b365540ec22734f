#pragma once

#include <cstdint>
#include <string>

namespace server {

/// Removes what was sent to devices that aren't used any more.
void removeForgottenPushMessages();

/// Has a text come to the simulated device of who plays that account, at that time in milliseconds. It takes the place
/// of one that hasn't come yet.
void sendPushMessage(const std::string& account, const std::string& text, std::int64_t time);

} // namespace server
