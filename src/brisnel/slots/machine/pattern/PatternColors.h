#pragma once

#include <cstdint>
#include <string_view>

namespace brisnel {

/// The colour of a pay line and of the frames around its symbols, as 0xRRGGBB; black for a pattern that has none.
std::uint32_t getPatternColor(std::string_view patternId);

} // namespace brisnel
