#pragma once

#include "platform/display/NativeStage.h"
#include "sorbel/display/IStageResizeHandler.h"

namespace sorbel {

/// Knows how large the window is and which part of the view tree is seen in it, and tells one handler of each new size.
class ScreenManager : public platform::Described<ScreenManager, platform::Object> {
public:
    /// The alignment is where the origin of the view tree lies, as a share of the screen each way.
    ScreenManager(std::shared_ptr<platform::NativeStage> stage, IStageResizeHandler& resizeHandler,
                  platform::Point originAlignment);

    platform::NativeStage& stage() const { return *_stage; }
    /// The last size of the window that was not empty.
    const platform::Rect& stageBounds() const { return _stageBounds; }
    platform::Point originAlignment() const { return _originAlignment; }

    /// What is seen, in the space of the view tree.
    const platform::Rect& viewport() const { return _viewport; }
    /// Also looks whether the window has a new size, which the handler is then told of.
    void setViewport(const platform::Rect& viewport);

    bool isFullScreen() const;
    void toggleFullScreen();

    /// By how much something can be scaled and still fit the window.
    double calculateScaleToFitStage(double width, double height) const;
    /// The nearest point in the window, at least the padding away from its edges.
    platform::Point clampPointToScreen(platform::Point point, double padding = 0) const;

protected:
    void onCreated() override;

private:
    void checkStageSize();

    std::shared_ptr<platform::NativeStage> _stage;
    IStageResizeHandler& _resizeHandler;
    platform::Point _originAlignment;
    platform::Rect _stageBounds;
    platform::Rect _viewport;
};

} // namespace sorbel
