#pragma once

#include "packer/Content.h"

namespace packer {

/// Makes all that the game and its server load out of the content, in a folder like that of the sources. What has not
/// changed since the last time is left alone, and what has no source any more is deleted.
///
/// Answers the mistakes found in the sources. With any, nothing is written.
std::vector<std::string> build(const std::filesystem::path& sources, const std::filesystem::path& output);

} // namespace packer
