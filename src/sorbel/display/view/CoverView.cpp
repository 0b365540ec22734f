#include "sorbel/display/view/CoverView.h"

#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/IDisplayElementFactory.h"

namespace sorbel {

CoverView::CoverView(std::string name, double alpha) : Described(std::move(name)), _alpha(alpha) {
    setInteractive();
}

void CoverView::onInitialize() {
    constexpr std::uint32_t black = 0;
    _darkness = DisplayGlobalContext::elementFactory().createFilledDisplayElement(1, 1, black);
    _darkness->setAlpha(_alpha);
    addChildView(platform::create<View>(_darkness));
    onStageResize();
}

void CoverView::setAlpha(double alpha) {
    _alpha = alpha;
    if (_darkness)
        _darkness->setAlpha(alpha);
}

void CoverView::onStageResize() {
    if (!_darkness)
        return;
    const platform::Rect& screen = DisplayGlobalContext::screenManager().viewport();
    _darkness->setX(screen.x);
    _darkness->setY(screen.y);
    _darkness->setWidth(screen.width);
    _darkness->setHeight(screen.height);
}

} // namespace sorbel
