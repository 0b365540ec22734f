/*
 * Passes what is asked of an element on to the node it holds, and does nothing or answers with
 * nothing once dispose() has let go of it. Listeners are kept by the node, so elements over the
 * same node share them. Parents are found through nodes too, and adapter() supplies the element
 * that goes with one.
 */
#include "sorbel/display/element/NodeElement.h"

#include "platform/display/Container.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

#include <fmt/format.h>

namespace sorbel {

// Binds the names to the element's accessors and not to the node's, so a write by name after
// dispose() is ignored like a direct one.
void NodeElement::describe(Description<NodeElement>& element) {
    using Element = NodeElement;
    element.property<&Element::x, &Element::setX>("x")
        .property<&Element::y, &Element::setY>("y")
        .property<&Element::rotation, &Element::setRotation>("rotation")
        .property<&Element::scaleX, &Element::setScaleX>("scaleX")
        .property<&Element::scaleY, &Element::setScaleY>("scaleY")
        .property<&Element::width, &Element::setWidth>("width")
        .property<&Element::height, &Element::setHeight>("height")
        .property<&Element::alpha, &Element::setAlpha>("alpha")
        .property<&Element::isVisible, &Element::setVisible>("visible")
        .property<&Element::name, &Element::setName>("name");
}

void NodeElement::addEventListener(EventType type, Listener listener) {
    if (_displayObject)
        _displayObject->addEventListener(type, std::move(listener));
}

// Must come before dispose(): afterwards the call does nothing, while a node that lives on keeps
// its listener.
void NodeElement::removeEventListener(EventType type, const Listener& listener) {
    if (_displayObject)
        _displayObject->removeEventListener(type, listener);
}

void NodeElement::removeEventListeners(EventType type) {
    if (_displayObject)
        _displayObject->removeEventListeners(type);
}

void NodeElement::removeEventListeners() {
    if (_displayObject)
        _displayObject->removeEventListeners();
}

bool NodeElement::hasEventListener(EventType type) const {
    return _displayObject && _displayObject->hasEventListener(type);
}

void NodeElement::dispatchEventWith(EventType type, std::shared_ptr<Object> data, bool bubbles) {
    if (_displayObject)
        _displayObject->dispatchEvent(VitrelDataEvent(type, std::move(data), bubbles));
}

Rect NodeElement::getBounds(const IDisplayElement& space) const {
    const auto* other = dynamic_cast<const NodeElement*>(&space);
    if (!_displayObject || !other || !other->_displayObject)
        return {};
    Rect bounds = _displayObject->bounds(*other->_displayObject);
    // Takes off the pivot of this node, not that of the other: bounds from x 30 with a pivotX of
    // 10 are given as 20.
    bounds.x -= _displayObject->pivotX();
    bounds.y -= _displayObject->pivotY();
    return bounds;
}

std::shared_ptr<IDisplayElementContainer> NodeElement::parent() const {
    Node* parent = _displayObject ? _displayObject->parent() : nullptr;
    return std::dynamic_pointer_cast<IDisplayElementContainer>(adapter()(parent));
}

bool NodeElement::equals(const IDisplayElement& other) const {
    const auto* element = dynamic_cast<const NodeElement*>(&other);
    // Two elements that have both let go of their nodes are equal as well.
    return element && element->_displayObject == _displayObject;
}

std::shared_ptr<const DisplayElementDescription> NodeElement::description() const {
    const auto placed = instanceDescription();
    // A placed node leads to its symbol through the child description; otherwise its blueprint may
    // be the symbol itself. The lock gives null once nobody keeps the symbol.
    return placed ? placed->symbol.lock() : blueprint<DisplayElementDescription>();
}

std::shared_ptr<const DisplayElementChildDescription> NodeElement::instanceDescription() const {
    return blueprint<DisplayElementChildDescription>();
}

std::shared_ptr<Node> NodeElement::nodeForMask(const std::shared_ptr<IDisplayElement>& element, const Class& expected) {
    const auto over = std::dynamic_pointer_cast<NodeElement>(element);
    // The null check has to come first, since the other two use the element.
    if (!over || over->isDisposed() || !expected.isInstance(*over))
        throw Error(
            fmt::format("Expected an object of type Node or {}, but got {}", expected.name(), Value(element).toText()));
    return over->displayObject();
}

} // namespace sorbel
