#pragma once

#include "packer/Content.h"

#include <chrono>

namespace packer {

/// Makes all that the game and its server load out of the content, in a folder like that of the sources. What has not
/// changed since the last time is left alone, and what has no source any more is deleted: a download after a month,
/// since a game that runs may still ask for it. For a developer's game, "installed" leads to the folder "application"
/// as it is now, which stays for a day after the next build.
///
/// Answers the mistakes found in the sources. With any, nothing is written.
std::vector<std::string> build(const std::filesystem::path& sources, const std::filesystem::path& output,
                               std::chrono::system_clock::time_point now = std::chrono::system_clock::now());

} // namespace packer
