#include "sorbel/display/element/VitrelDisplayElement.h"

#include "platform/display/Container.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

namespace sorbel {

using platform::EventType;

void VitrelDisplayElement::describe(platform::Description<VitrelDisplayElement>& element) {
    using Element = VitrelDisplayElement;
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

void VitrelDisplayElement::addEventListener(EventType type, Listener listener) {
    if (_displayObject)
        _displayObject->addEventListener(type, std::move(listener));
}

void VitrelDisplayElement::removeEventListener(EventType type, const Listener& listener) {
    if (_displayObject)
        _displayObject->removeEventListener(type, listener);
}

void VitrelDisplayElement::removeEventListeners(EventType type) {
    if (_displayObject)
        _displayObject->removeEventListeners(type);
}

void VitrelDisplayElement::removeEventListeners() {
    if (_displayObject)
        _displayObject->removeEventListeners();
}

bool VitrelDisplayElement::hasEventListener(EventType type) const {
    return _displayObject && _displayObject->hasEventListener(type);
}

void VitrelDisplayElement::dispatchEventWith(EventType type, std::shared_ptr<platform::Object> data, bool bubbles) {
    if (!_displayObject)
        return;
    VitrelDataEvent event(type, std::move(data), bubbles);
    _displayObject->dispatchEvent(event);
}

platform::Rect VitrelDisplayElement::getBounds(const IDisplayElement& space) const {
    const auto* other = dynamic_cast<const VitrelDisplayElement*>(&space);
    if (!_displayObject || !other || !other->_displayObject)
        return {};
    platform::Rect bounds = _displayObject->bounds(*other->_displayObject);
    bounds.x -= _displayObject->pivotX();
    bounds.y -= _displayObject->pivotY();
    return bounds;
}

std::shared_ptr<IDisplayElementContainer> VitrelDisplayElement::parent() const {
    platform::Node* parent = _displayObject ? _displayObject->parent() : nullptr;
    return std::dynamic_pointer_cast<IDisplayElementContainer>(adaptDisplayObject(parent));
}

bool VitrelDisplayElement::equals(const IDisplayElement& other) const {
    const auto* element = dynamic_cast<const VitrelDisplayElement*>(&other);
    return element && element->_displayObject == _displayObject;
}

std::shared_ptr<IDisplayElement> VitrelDisplayElement::getChildElementByName(std::string_view name,
                                                                             Search search) const {
    return searchBreadthFirstChildElementByName(_displayObject.get(), name, search);
}

std::shared_ptr<IDisplayElement> VitrelDisplayElement::findChildElement(const platform::Class& contract,
                                                                        Search search) const {
    return searchBreadthFirstChildElementByClass(_displayObject.get(), contract, search);
}

std::vector<std::shared_ptr<IDisplayElement>>
VitrelDisplayElement::findChildrenElements(const platform::Class& contract, Search search) const {
    return searchBreadthFirstChildrenElementsByClass(_displayObject.get(), contract, search);
}

std::shared_ptr<const DisplayElementDescription> VitrelDisplayElement::description() const {
    const auto placed = instanceDescription();
    return placed ? placed->symbol.lock() : blueprint<DisplayElementDescription>();
}

std::shared_ptr<const DisplayElementChildDescription> VitrelDisplayElement::instanceDescription() const {
    return blueprint<DisplayElementChildDescription>();
}

void VitrelDisplayElement::dispose() {
    if (_displayObject)
        DisplayObjectDisposer::addDisplayObject(std::exchange(_displayObject, nullptr));
}

} // namespace sorbel
