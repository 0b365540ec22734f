/*
 * Follows the size of the native stage and reports changes to one handler. Stage events and
 * setViewport() both end in checkStageSize(), which compares the size with the last one that it
 * stored.
 */
#include "sorbel/display/ScreenManager.h"

#include <algorithm>

namespace sorbel {

// _stageBounds is read from _stage, so _stage must stay declared before it. The handler is held by
// reference and has to outlive this object.
ScreenManager::ScreenManager(std::shared_ptr<NativeStage> stage, IStageResizeHandler& resizeHandler,
                             Point originAlignment)
    : _stage(std::move(stage)), _resizeHandler(resizeHandler), _originAlignment(originAlignment),
      _stageBounds{0, 0, _stage->stageWidth(), _stage->stageHeight()} {}

void ScreenManager::onCreated() {
    _stage->addEventListener(NativeStage::resize, bound<&ScreenManager::checkStageSize>(this));
    _stage->addEventListener(NativeStage::fullScreen, bound<&ScreenManager::checkStageSize>(this), 1);
}

void ScreenManager::setViewport(const Rect& viewport) {
    _viewport = viewport;
    checkStageSize();
}

void ScreenManager::checkStageSize() {
    const Rect bounds{0, 0, _stage->stageWidth(), _stage->stageHeight()};
    if (bounds.isEmpty() || bounds == _stageBounds)
        return;
    // Stored before the call, so the handler already sees the new bounds, and a setViewport() from
    // inside it doesn't report the same size again.
    _stageBounds = bounds;
    _resizeHandler.onStageResize();
}

bool ScreenManager::isFullScreen() const {
    return _stage->displayState() != NativeStage::DisplayState::normal;
}

void ScreenManager::toggleFullScreen() {
    using State = NativeStage::DisplayState;
    _stage->setDisplayState(_stage->displayState() == State::fullScreen ? State::normal : State::fullScreen);
}

double ScreenManager::calculateScaleToFitStage(double width, double height) const {
    // A stage of 800 by 600 and a thing of 400 by 200 give the smaller of 2 and 3, so 2.
    return std::min(_stage->stageWidth() / width, _stage->stageHeight() / height);
}

Point ScreenManager::clampPointToScreen(Point point, double padding) const {
    // With a size of 100 and a padding of 10, 95 becomes 90. The lower edge wins when the padding
    // doesn't fit twice.
    const auto clamp = [&](double value, double size) { return std::max(padding, std::min(value, size - padding)); };
    return {clamp(point.x, _stage->stageWidth()), clamp(point.y, _stage->stageHeight())};
}

} // namespace sorbel
