#pragma once

#include <cstdint>
#include <string>

namespace server {

/// Has a text come to the simulated device of who plays that account, at that time in milliseconds. It takes the place
/// of one that hasn't come yet.
void sendPushMessage(const std::string& account, const std::string& text, std::int64_t time);

} // namespace server
