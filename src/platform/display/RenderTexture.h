#pragma once

#include "platform/display/Painter.h"

#include <functional>

namespace platform {

class Node;

/// A texture that nodes are drawn into. Each drawing replaces the one before.
class RenderTexture : public Described<RenderTexture, Texture> {
public:
    /// The size in units, and the pixels to a unit.
    RenderTexture(double width, double height, double scale = 1);

    /// Draws a node as it stands in its parent.
    void draw(Node& node);
    /// Draws whatever the function does, in one go.
    void draw(const std::function<void(Painter&, const DrawState&)>& drawContent);
};

} // namespace platform
