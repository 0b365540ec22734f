#pragma once

#include "sorbel/display/element/IDisplayElement.h"

namespace brisnel {

/// Gives the pictures that lie directly in an element a colour, 0xRRGGBB. They are drawn in white for that.
void tintPictures(const IDisplayElement& element, std::uint32_t color);

} // namespace brisnel
