#include "sorbel/display/element/VitrelDisplayInputManager.h"

#include "platform/runtime/Error.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"

namespace sorbel {

using platform::bound;
using platform::classOf;
using platform::TouchEvent;
using platform::TouchPhase;

VitrelDisplayInputManager::VitrelDisplayInputManager(platform::Object& handler, std::shared_ptr<platform::Node> node)
    : Described(handler), _node(std::move(node)) {
    applyTouchable(true);
}

void VitrelDisplayInputManager::setTouchable(bool isTouchable) {
    _forceTouchable = isTouchable;
    applyTouchable(isTouchable);
}

bool VitrelDisplayInputManager::isSupported(const platform::Class& contract) const {
    return &contract == &classOf<IClickHandler>() || &contract == &classOf<IPressHandler>() ||
           &contract == &classOf<IVitrelTouchHandler>() || &contract == &classOf<IVitrelClickHandler>();
}

void VitrelDisplayInputManager::dispose() {
    disableAll();
    _isPressing = false;
    _node = nullptr;
}

void VitrelDisplayInputManager::applyTouchable(bool isTouchable) {
    if (!_node)
        return;
    setDisplayObjectAndChildrenTouchable(*_node, isTouchable);
    if (isTouchable)
        setDisplayObjectParentsTouchable(*_node, true);
}

void VitrelDisplayInputManager::listenWhileNeeded() {
    const bool isNeeded = isAnyEnabled();
    if (isNeeded == _isListening)
        return;
    _isListening = isNeeded;
    if (isNeeded) {
        _node->addEventListener(TouchEvent::touch, bound<&VitrelDisplayInputManager::onTouch>(this));
        applyTouchable(true);
    } else {
        _node->removeEventListener(TouchEvent::touch, bound<&VitrelDisplayInputManager::onTouch>(this));
        if (!_forceTouchable)
            applyTouchable(false);
    }
}

// Any of the handler's answers may dispose of this manager.
void VitrelDisplayInputManager::onTouch(TouchEvent& event) {
    if (auto* handler = enabled<IVitrelTouchHandler>())
        handler->onTouch(event);
    const platform::Touch* touch = _node ? event.touchOn(*_node) : nullptr;
    if (!touch)
        return;

    if (touch->phase == TouchPhase::began && !_isPressing) {
        _isPressing = true;
        if (auto* handler = enabled<IPressHandler>())
            handler->onPressStart();
    } else if (touch->phase == TouchPhase::moved && _isPressing && isFarFrom(touch->position)) {
        endPress();
    } else if (touch->phase == TouchPhase::ended && _isPressing) {
        endPress();
        if (auto* handler = enabled<IClickHandler>())
            handler->onClick();
        if (auto* handler = enabled<IVitrelClickHandler>())
            handler->onClickWithTouchEvent(event);
    }
}

bool VitrelDisplayInputManager::isFarFrom(platform::Point position) const {
    const platform::Rect bounds = _node->bounds(_node->root());
    return position.x < bounds.x - MAX_DRAG_DIST || position.x > bounds.right() + MAX_DRAG_DIST ||
           position.y < bounds.y - MAX_DRAG_DIST || position.y > bounds.bottom() + MAX_DRAG_DIST;
}

void VitrelDisplayInputManager::endPress() {
    _isPressing = false;
    if (auto* handler = enabled<IPressHandler>())
        handler->onPressEnd();
}

std::shared_ptr<IDisplayInputManager>
VitrelDisplayInputManagerFactory::createDisplayInputManager(platform::Object& handler, const IDisplayElement& element) {
    const auto* vitrel = dynamic_cast<const VitrelDisplayElement*>(&element);
    if (!vitrel || vitrel->isDisposed())
        throw platform::Error("Only an element of the display list has input", 1034, "TypeError");
    return platform::create<VitrelDisplayInputManager>(handler, vitrel->displayObject());
}

} // namespace sorbel
