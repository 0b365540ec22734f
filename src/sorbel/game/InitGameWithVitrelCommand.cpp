#include "sorbel/game/InitGameWithVitrelCommand.h"

#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"
#include "sorbel/game/MainVitrelSprite.h"

namespace sorbel {

void InitGameWithVitrelCommand::execute() {
    _screenManager = create<ScreenManager>(_nativeStage, *this, _originAlignment);
    DisplayGlobalContext::setup(create<VitrelDisplayElementFactory>(), create<VitrelDisplayInputManagerFactory>(),
                                _screenManager);
    const Rect viewport = createViewPort();
    _displayList = create<DisplayList>([] { return create<MainVitrelSprite>(); }, _nativeStage, viewport);
    setStageSize(viewport);
    _displayList->contextCreated.addOnce(bound<&InitGameWithVitrelCommand::onContextCreated>(this));
}

/// A mobile device is always played in landscape, however it is held.
Rect InitGameWithVitrelCommand::createViewPort() const {
    const double width = _nativeStage->stageWidth();
    const double height = _nativeStage->stageHeight();
    if (BuildGlobalProperties::isMobile())
        return {0, 0, std::max(width, height), std::min(width, height)};
    return {0, 0, width, height};
}

/// The art fills the stage along one axis; along the other, the stage goes on.
void InitGameWithVitrelCommand::setStageSize(const Rect& viewport) {
    const double screenRatio = viewport.width / viewport.height;
    const double artRatio = _assetCoordinateSpace.x / _assetCoordinateSpace.y;
    const bool isWide = screenRatio > artRatio;
    const double width = isWide ? _assetCoordinateSpace.y * screenRatio : _assetCoordinateSpace.x;
    const double height = isWide ? _assetCoordinateSpace.y : _assetCoordinateSpace.x / screenRatio;
    _displayList->stage()->setStageSize(width, height);
    _screenManager->setViewport({-width * _originAlignment.x, -height * _originAlignment.y, width, height});
}

void InitGameWithVitrelCommand::onContextCreated() {
    resizeRootView();
    signalComplete.dispatch(_displayList);
}

void InitGameWithVitrelCommand::onStageResize() {
    const Rect viewport = createViewPort();
    _displayList->stage()->setViewport(viewport);
    setStageSize(viewport);
    if (_displayList->root())
        resizeRootView();
}

void InitGameWithVitrelCommand::resizeRootView() {
    std::static_pointer_cast<MainVitrelSprite>(_displayList->root())->rootView()->onStageResize();
}

} // namespace sorbel
