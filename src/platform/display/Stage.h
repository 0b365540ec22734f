#pragma once

#include "platform/display/Container.h"

namespace platform {

/// The top of a tree that can be seen and touched.
class Stage : public Described<Stage, Container> {
public:
    /// Raised when the window's size has changed.
    static constexpr const char* resize = "resize";

    virtual double stageWidth() const = 0;
    virtual double stageHeight() const = 0;
    /// From the stage's units to pixels of the window.
    virtual Matrix toPixels() const = 0;
};

} // namespace platform
