#pragma once

#include "platform/core/Signal.h"
#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "sorbel/core/Contracts.h"
#include "sorbel/display/ScreenManager.h"

namespace sorbel {

/// Brings up the GPU display list, and keeps it fitted to the window: the space that the art is made for is always seen
/// whole, and as large as it can be.
class InitGameWithVitrelCommand : public Described<InitGameWithVitrelCommand, Object, ICommand, IStageResizeHandler> {
public:
    InitGameWithVitrelCommand(std::shared_ptr<NativeStage> nativeStage, Point assetCoordinateSpace,
                              Point originAlignment)
        : _nativeStage(std::move(nativeStage)), _assetCoordinateSpace(assetCoordinateSpace),
          _originAlignment(originAlignment) {}

    void execute() override;
    void onStageResize() override;

    /// The root of the view tree exists.
    Signal<std::shared_ptr<DisplayList>> signalComplete;

private:
    Rect createViewPort() const;
    void setStageSize(const Rect& viewport);
    void onContextCreated();
    void resizeRootView();

    std::shared_ptr<NativeStage> _nativeStage;
    Point _assetCoordinateSpace;
    Point _originAlignment;
    std::shared_ptr<ScreenManager> _screenManager;
    std::shared_ptr<DisplayList> _displayList;
};

} // namespace sorbel
