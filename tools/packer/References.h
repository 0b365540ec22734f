#pragma once

#include "packer/Content.h"

namespace packer {

/// Looks for what the configurations name and nobody defines, and for what is defined twice. Answers a mistake for
/// each, with the line where it stands.
std::vector<std::string> checkReferences(const Content& content);

} // namespace packer
