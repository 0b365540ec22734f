#pragma once

#include "platform/display/Node.h"
#include "sorbel/display/element/IDisplayElement.h"

#include <type_traits>

namespace sorbel {

/// What the elements over nodes have in common, whichever display list the nodes are on.
class NodeElement : public Described<NodeElement, Object>, public virtual IDisplayElement {
public:
    explicit NodeElement(std::shared_ptr<Node> node) : _displayObject(std::move(node)) {}

    static void describe(Description<NodeElement>& element);

    /// The node, for the framework's own code: builders, masks, input. None once the element is disposed of.
    const std::shared_ptr<Node>& displayObject() const { return _displayObject; }

    double x() const override { return ask(&Node::x); }
    void setX(double x) override { tell(&Node::setX, x); }
    double y() const override { return ask(&Node::y); }
    void setY(double y) override { tell(&Node::setY, y); }
    double rotation() const override { return ask(&Node::rotation); }
    void setRotation(double radians) override { tell(&Node::setRotation, radians); }
    double scaleX() const override { return ask(&Node::scaleX); }
    void setScaleX(double scale) override { tell(&Node::setScaleX, scale); }
    double scaleY() const override { return ask(&Node::scaleY); }
    void setScaleY(double scale) override { tell(&Node::setScaleY, scale); }
    double width() const override { return ask(&Node::width); }
    void setWidth(double width) override { tell(&Node::setWidth, width); }
    double height() const override { return ask(&Node::height); }
    void setHeight(double height) override { tell(&Node::setHeight, height); }
    double alpha() const override { return ask(&Node::alpha); }
    void setAlpha(double alpha) override { tell(&Node::setAlpha, alpha); }
    bool isVisible() const override { return ask(&Node::isVisible); }
    void setVisible(bool isVisible) override { tell(&Node::setVisible, isVisible); }
    std::string name() const override { return ask(&Node::name); }
    void setName(std::string_view name) override { tell(&Node::setName, std::string(name)); }

    void addEventListener(EventType type, Listener listener) override;
    void removeEventListener(EventType type, const Listener& listener) override;
    void removeEventListeners(EventType type) override;
    void removeEventListeners() override;
    bool hasEventListener(EventType type) const override;
    void dispatchEventWith(EventType type, std::shared_ptr<Object> data = nullptr, bool bubbles = false) override;

    Rect getBounds(const IDisplayElement& space) const override;
    std::shared_ptr<IDisplayElementContainer> parent() const override;
    bool equals(const IDisplayElement& other) const override;

    std::shared_ptr<const DisplayElementDescription> description() const override;
    std::shared_ptr<const DisplayElementChildDescription> instanceDescription() const override;

    /// A plain element has nothing to tick.
    bool isTickable() const override { return false; }
    void setTickable(bool) override {}
    void onTick(std::uint32_t) override {}

    /// Lets go of the node, which stays in its parent until somebody removes it.
    void dispose() override { _displayObject = nullptr; }
    bool isDisposed() const override { return !_displayObject || _displayObject->isDisposed(); }

    /// Makes the element that goes with another node of the same display list; none for none.
    using Adapter = std::shared_ptr<NodeElement> (*)(Node*);
    virtual Adapter adapter() const = 0;

protected:
    /// The node of an element that a mask is made with. Throws when that isn't an element of the class.
    static std::shared_ptr<Node> nodeForMask(const std::shared_ptr<IDisplayElement>& element, const Class& expected);

    std::shared_ptr<Node> gestureNode() const override { return _displayObject; }

    /// Calls a getter of the node, whose class the constructor has seen to. Nothing, once there is no node.
    template <class NodeClass, class Answer>
    std::remove_cvref_t<Answer> ask(Answer (NodeClass::*getter)() const) const {
        if (!_displayObject)
            return {};
        return (static_cast<const NodeClass&>(*_displayObject).*getter)();
    }
    /// Calls an operation of the node, while there is one.
    template <class NodeClass, class... Parameters>
    void tell(void (NodeClass::*operation)(Parameters...), std::type_identity_t<Parameters>... arguments) {
        if (_displayObject)
            (static_cast<NodeClass&>(*_displayObject).*operation)(std::forward<Parameters>(arguments)...);
    }

private:
    /// What the node was built from, if it is of that kind.
    template <class Kind>
    std::shared_ptr<const Kind> blueprint() const {
        return _displayObject ? std::dynamic_pointer_cast<const Kind>(_displayObject->blueprint()) : nullptr;
    }

    std::shared_ptr<Node> _displayObject;
};

} // namespace sorbel
