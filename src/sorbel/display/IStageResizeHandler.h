#pragma once

namespace sorbel {

/// Hears that the size of the stage, or the part of it that is seen, may have changed.
class IStageResizeHandler {
public:
    virtual ~IStageResizeHandler() = default;
    virtual void onStageResize() = 0;
};

} // namespace sorbel
