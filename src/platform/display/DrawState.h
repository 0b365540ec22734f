#pragma once

#include "platform/display/BlendMode.h"
#include "platform/display/Geometry.h"

namespace platform {

/// What a node is drawn with: its own share, and that of its ancestors.
struct DrawState {
    /// From the node's own space to pixels.
    Matrix matrix;
    double alpha = 1;
    BlendMode blendMode;

    bool operator==(const DrawState&) const = default;
};

} // namespace platform
