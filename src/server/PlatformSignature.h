#pragma once

#include <optional>
#include <string>

namespace server {

// What the simulated services of a platform have signed comes as two texts in base64. Each function returns the text
// that was signed, or none when it wasn't by their key. It throws when that key can't be read.

std::optional<std::string> openSigned(const std::string& text, const std::string& signature);
/// The two joined by a dot, maybe in the alphabet of addresses.
std::optional<std::string> openSigned(std::string token);

} // namespace server
