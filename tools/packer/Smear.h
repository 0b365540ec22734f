#pragma once

#include "packer/Picture.h"

namespace packer {

/// So many times larger than drawn a smear is shown. There is little in it to see.
constexpr int smearWidth = 3, smearHeight = 8;

/// Where the smear of a symbol lies before it is stretched.
Box smearBox(const Box& symbol);

/// What is seen of a symbol while it rushes past: its colours, drawn out along its way.
///
/// Some symbols are darker than others, and twenty pass in a second. All smears take about the same light from a reel,
/// so that it shimmers in many colours and doesn't flash.
Picture smear(const Picture& symbol, const std::string& name);

} // namespace packer
