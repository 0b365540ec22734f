#pragma once

#include <string>

namespace server {

/// Stands for a text that needn't be kept, or mustn't be.
std::string digest(const std::string& text);

} // namespace server
