#pragma once

#include "platform/display/Node.h"
#include "sorbel/display/element/IDisplayElement.h"

#include <type_traits>

namespace sorbel {

/// What the elements over nodes have in common, whichever display list the nodes are on.
class NodeElement : public platform::Described<NodeElement, platform::Object>, public virtual IDisplayElement {
public:
    explicit NodeElement(std::shared_ptr<platform::Node> node) : _displayObject(std::move(node)) {}

    static void describe(platform::Description<NodeElement>& element);

    /// The node, for the framework's own code: builders, masks, input. None once the element is disposed of.
    const std::shared_ptr<platform::Node>& displayObject() const { return _displayObject; }

    double x() const override { return ask(&platform::Node::x); }
    void setX(double x) override { tell(&platform::Node::setX, x); }
    double y() const override { return ask(&platform::Node::y); }
    void setY(double y) override { tell(&platform::Node::setY, y); }
    double rotation() const override { return ask(&platform::Node::rotation); }
    void setRotation(double radians) override { tell(&platform::Node::setRotation, radians); }
    double scaleX() const override { return ask(&platform::Node::scaleX); }
    void setScaleX(double scale) override { tell(&platform::Node::setScaleX, scale); }
    double scaleY() const override { return ask(&platform::Node::scaleY); }
    void setScaleY(double scale) override { tell(&platform::Node::setScaleY, scale); }
    double width() const override { return ask(&platform::Node::width); }
    void setWidth(double width) override { tell(&platform::Node::setWidth, width); }
    double height() const override { return ask(&platform::Node::height); }
    void setHeight(double height) override { tell(&platform::Node::setHeight, height); }
    double alpha() const override { return ask(&platform::Node::alpha); }
    void setAlpha(double alpha) override { tell(&platform::Node::setAlpha, alpha); }
    bool isVisible() const override { return ask(&platform::Node::isVisible); }
    void setVisible(bool isVisible) override { tell(&platform::Node::setVisible, isVisible); }
    std::string name() const override { return ask(&platform::Node::name); }
    void setName(std::string_view name) override { tell(&platform::Node::setName, std::string(name)); }

    void addEventListener(platform::EventType type, Listener listener) override;
    void removeEventListener(platform::EventType type, const Listener& listener) override;
    void removeEventListeners(platform::EventType type) override;
    void removeEventListeners() override;
    bool hasEventListener(platform::EventType type) const override;
    void dispatchEventWith(platform::EventType type, std::shared_ptr<platform::Object> data = nullptr,
                           bool bubbles = false) override;

    platform::Rect getBounds(const IDisplayElement& space) const override;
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
    using Adapter = std::shared_ptr<NodeElement> (*)(platform::Node*);
    virtual Adapter adapter() const = 0;

protected:
    /// The node of an element that a mask is made with. Throws when that isn't an element of the class.
    static std::shared_ptr<platform::Node> nodeForMask(const std::shared_ptr<IDisplayElement>& element,
                                                       const platform::Class& expected);

    std::shared_ptr<platform::Node> gestureNode() const override { return _displayObject; }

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

    std::shared_ptr<platform::Node> _displayObject;
};

} // namespace sorbel
