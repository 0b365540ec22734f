/*
 * Turns the touch events of one node into presses and clicks for a handler. The node is listened
 * to just while a contract is enabled, and onTouch then starts, gives up or ends the press. A null
 * _node marks the manager as disposed.
 */
#include "sorbel/display/element/VitrelDisplayInputManager.h"

#include "platform/runtime/Error.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"

namespace sorbel {

void VitrelDisplayInputManager::setTouchable(bool isTouchable) {
    if (_node)
        _node->setTouchable(isTouchable);
}

void VitrelDisplayInputManager::setUseHandCursor(bool isUsed) {
    if (_node)
        _node->setHandCursor(isUsed);
}

bool VitrelDisplayInputManager::isSupported(const Class& contract) const {
    // Classes are compared by address, so a class derived from one of these contracts doesn't
    // count.
    return &contract == &classOf<IClickHandler>() || &contract == &classOf<IPressHandler>() ||
           &contract == &classOf<IVitrelTouchHandler>() || &contract == &classOf<IVitrelClickHandler>();
}

void VitrelDisplayInputManager::dispose() {
    // Comes before the node is let go, because listenWhileNeeded, which onDisabled calls, needs
    // _node to remove the listener.
    disableAll();
    _node = nullptr;
}

void VitrelDisplayInputManager::listenWhileNeeded() {
    const bool isNeeded = isAnyEnabled();
    // Stores the new state and compares it with the old one, so a second enabled contract doesn't
    // add the listener again.
    if (std::exchange(_isListening, isNeeded) == isNeeded)
        return;
    const auto listener = bound<&VitrelDisplayInputManager::onTouch>(this);
    if (isNeeded)
        _node->addEventListener(TouchEvent::touch, listener);
    else
        _node->removeEventListener(TouchEvent::touch, listener);
}

// Any of the handler's answers may dispose of this manager.
void VitrelDisplayInputManager::onTouch(TouchEvent& event) {
    if (auto* handler = enabled<IVitrelTouchHandler>())
        handler->onTouch(event);
    // Looks at _node anew, as the handler called above may have cleared it.
    const Touch* touch = _node ? event.touchOn(*_node) : nullptr;
    if (!touch)
        return;

    const bool isLost = touch->isLostTo(*this);
    if (touch->phase == TouchPhase::began && !isLost) {
        event.markAsPress();
        startPress();
    } else if (isPressed() && (isLost || isFarFrom(touch->position))) {
        giveUpPress();
    } else if (isPressed() && touch->phase == TouchPhase::ended) {
        // The press is over before the handlers hear of the click.
        endPress();
        if (auto* handler = enabled<IClickHandler>())
            handler->onClick();
        if (auto* handler = enabled<IVitrelClickHandler>())
            handler->onClickWithTouchEvent(event);
    }
}

bool VitrelDisplayInputManager::isFarFrom(Point position) const {
    // Needs a node. The bounds are in the coordinates of the root: for a node from x 100 to 200,
    // touches from 50 to 250 are still near, and 49 is too far.
    const Rect bounds = _node->bounds(_node->root());
    return position.x < bounds.x - MAX_DRAG_DIST || position.x > bounds.right() + MAX_DRAG_DIST ||
           position.y < bounds.y - MAX_DRAG_DIST || position.y > bounds.bottom() + MAX_DRAG_DIST;
}

std::shared_ptr<IDisplayInputManager>
VitrelDisplayInputManagerFactory::createDisplayInputManager(Object& handler, const IDisplayElement& element) {
    const auto* vitrel = dynamic_cast<const VitrelDisplayElement*>(&element);
    if (!vitrel || vitrel->isDisposed())
        throw Error("Only an element of the display list has input", 1034, "TypeError");
    return create<VitrelDisplayInputManager>(handler, vitrel->displayObject());
}

} // namespace sorbel
