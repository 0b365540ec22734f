#pragma once

#include "platform/display/NativeStage.h"
#include "sorbel/display/IStageResizeHandler.h"

namespace sorbel {

/// Knows how large the window is and which part of the view tree is seen in it, and tells one handler of each new size.
class ScreenManager : public Described<ScreenManager, Object> {
public:
    /// The alignment is where the origin of the view tree lies, as a share of the screen each way.
    ScreenManager(std::shared_ptr<NativeStage> stage, IStageResizeHandler& resizeHandler, Point originAlignment);

    NativeStage& stage() const { return *_stage; }
    /// The last size of the window that was not empty.
    const Rect& stageBounds() const { return _stageBounds; }
    Point originAlignment() const { return _originAlignment; }

    /// What is seen, in the space of the view tree.
    const Rect& viewport() const { return _viewport; }
    /// Also looks whether the window has a new size, which the handler is then told of.
    void setViewport(const Rect& viewport);

    bool isFullScreen() const;
    void toggleFullScreen();

    /// By how much something can be scaled and still fit the window.
    double calculateScaleToFitStage(double width, double height) const;
    /// The nearest point in the window, at least the padding away from its edges.
    Point clampPointToScreen(Point point, double padding = 0) const;

protected:
    void onCreated() override;

private:
    void checkStageSize();

    std::shared_ptr<NativeStage> _stage;
    IStageResizeHandler& _resizeHandler;
    Point _originAlignment;
    Rect _stageBounds;
    Rect _viewport;
};

} // namespace sorbel
