/*
 * Keeps bindings to the screen's events until setScreen() names the screen, then hands them over;
 * later ones go straight to it.
 */
#include "sorbel/display/view/ScreenLayerView.h"

#include "platform/runtime/Error.h"

namespace sorbel {

void ScreenLayerView::bindScreenEvent(EventType type, Listener listener) {
    if (_screen)
        _screen->bindEvent(type, std::move(listener));
    else
        _screenBindings.emplace_back(type, std::move(listener));
}

void ScreenLayerView::unbindScreenEvent(EventType type, const Listener& listener) {
    if (_screen)
        _screen->unbindEvent(type, listener);
    else
        std::erase(_screenBindings, std::pair(type, listener));
}

void ScreenLayerView::setScreen(View& screen) {
    if (_screen)
        throw Error("screenEventHandler as already been set once.");
    // Set before the kept bindings move, so that from here on new ones reach the screen and the
    // list stays empty.
    _screen = &screen;
    for (auto& [type, listener] : std::exchange(_screenBindings, {}))
        screen.bindEvent(type, std::move(listener));
}

} // namespace sorbel
