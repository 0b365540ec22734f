#pragma once

#include "platform/core/Signal.h"
#include "platform/display/DisplayList.h"
#include "platform/display/NativeStage.h"
#include "sorbel/core/Contracts.h"
#include "sorbel/display/ScreenManager.h"

namespace sorbel {

/// Brings up the GPU display list, and keeps it fitted to the window: the space that the art is made for is always seen
/// whole, and as large as it can be.
class InitGameWithVitrelCommand
    : public platform::Described<InitGameWithVitrelCommand, platform::Object, ICommand, IStageResizeHandler> {
public:
    InitGameWithVitrelCommand(std::shared_ptr<platform::NativeStage> nativeStage, platform::Point assetCoordinateSpace,
                              platform::Point originAlignment)
        : _nativeStage(std::move(nativeStage)), _assetCoordinateSpace(assetCoordinateSpace),
          _originAlignment(originAlignment) {}

    void execute() override;
    void onStageResize() override;

    /// The root of the view tree exists.
    platform::Signal<std::shared_ptr<platform::DisplayList>> signalComplete;

private:
    platform::Rect createViewPort() const;
    void setStageSize(const platform::Rect& viewport);
    void onContextCreated();
    void resizeRootView();

    std::shared_ptr<platform::NativeStage> _nativeStage;
    platform::Point _assetCoordinateSpace;
    platform::Point _originAlignment;
    std::shared_ptr<ScreenManager> _screenManager;
    std::shared_ptr<platform::DisplayList> _displayList;
};

} // namespace sorbel
