#include "sorbel/game/InitGameWithVitrelCommand.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"
#include "sorbel/game/MainVitrelSprite.h"

#include <algorithm>
#include <cmath>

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

/// All of the window. A device that turns the picture gives it another size, but who shares the screen with something
/// else may well have one that is higher than wide, or a mere strip: then the game lies in the middle, as far as its
/// pictures go on.
Rect InitGameWithVitrelCommand::createViewPort() const {
    constexpr double lowestRatio = 1.23, highestRatio = 3;
    const double windowWidth = _nativeStage->stageWidth(), windowHeight = _nativeStage->stageHeight();
    const double width = std::min(windowWidth, std::floor(windowHeight * highestRatio));
    const double height = std::min(windowHeight, std::floor(windowWidth / lowestRatio));
    return {std::floor((windowWidth - width) / 2), std::floor((windowHeight - height) / 2), width, height};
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
