#pragma once

#include "platform/core/Class.h"
#include "platform/core/Times.h"
#include "sorbel/core/Contracts.h"
#include "sorbel/core/DataEvent.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace platform {
class Node;
struct Rect;
} // namespace platform

namespace sorbel {

struct DisplayElementChildDescription;
struct DisplayElementDescription;
class IAnimatedDisplayElement;
class IDisplayElementContainer;
class ITextDisplayElement;

/// How far below an element a search looks.
enum class Search { children, descendants };

/// An element stands for one node of the display list: its place, its look, its events, and what the layout says of it.
/// Views and game code reach the display list through elements alone.
///
/// Searches and parent() make a new element each time, so two may stand for one node: compare them with equals(). Once
/// disposed of, an element ignores every call and answers with nothing.
class IDisplayElement : public IEventHandler, public ITickHandler, public ITickable, public IDisposable {
public:
    virtual double x() const = 0;
    virtual void setX(double x) = 0;
    virtual double y() const = 0;
    virtual void setY(double y) = 0;
    /// In radians.
    virtual double rotation() const = 0;
    virtual void setRotation(double rotation) = 0;
    virtual double scaleX() const = 0;
    virtual void setScaleX(double scale) = 0;
    virtual double scaleY() const = 0;
    virtual void setScaleY(double scale) = 0;
    void setScale(double scale) {
        setScaleX(scale);
        setScaleY(scale);
    }
    /// The size in the parent's space.
    virtual double width() const = 0;
    virtual void setWidth(double width) = 0;
    virtual double height() const = 0;
    virtual void setHeight(double height) = 0;
    /// From 0, transparent, to 1, opaque.
    virtual double alpha() const = 0;
    virtual void setAlpha(double alpha) = 0;
    virtual bool isVisible() const = 0;
    virtual void setVisible(bool isVisible) = 0;
    /// What searches find the element by; empty when it has no name.
    virtual std::string name() const = 0;
    virtual void setName(std::string_view name) = 0;

    /// The bounds in the space of another element, or in the element's own.
    virtual Rect getBounds(const IDisplayElement& space) const = 0;
    /// None when there is no parent, or when it can't hold elements.
    virtual std::shared_ptr<IDisplayElementContainer> parent() const = 0;
    virtual bool equals(const IDisplayElement& other) const = 0;

    /// The symbol of a layout that the element was built from; none for an element made in code.
    virtual std::shared_ptr<const DisplayElementDescription> description() const = 0;
    /// How the layout of the parent places the element; none for one that was built by itself.
    virtual std::shared_ptr<const DisplayElementChildDescription> instanceDescription() const = 0;

    /// The nearest element of that name below this one; none when there is none.
    virtual std::shared_ptr<IDisplayElement> getChildElementByName(std::string_view name,
                                                                   Search search = Search::descendants) const = 0;
    /// The element of that name when it is a flipbook, a text.
    std::shared_ptr<IAnimatedDisplayElement> getAnimatedChildElementByName(std::string_view name,
                                                                           Search search = Search::descendants) const;
    std::shared_ptr<ITextDisplayElement> getTextChildElementByName(std::string_view name,
                                                                   Search search = Search::descendants) const;

    /// The nearest element below this one that has the contract: getChildElementByClass<ITextDisplayElement>().
    template <class Contract>
    std::shared_ptr<Contract> getChildElementByClass(Search search = Search::descendants) const {
        return std::dynamic_pointer_cast<Contract>(findChildElement(classOf<Contract>(), search));
    }
    /// The same for a contract that is only known at run time.
    virtual std::shared_ptr<IDisplayElement> findChildElement(const Class& contract,
                                                              Search search = Search::descendants) const = 0;
    /// Every element below this one that has the contract; nothing is looked for below such an element.
    template <class Contract>
    std::vector<std::shared_ptr<Contract>> getChildrenElementsByClass(Search search = Search::children) const {
        std::vector<std::shared_ptr<Contract>> found;
        for (const auto& element : findChildrenElements(classOf<Contract>(), search))
            found.push_back(std::dynamic_pointer_cast<Contract>(element));
        return found;
    }

    /// A recogniser of that class over the element: addGesture<PanGesture>(&Point::y). None when there is no node.
    template <class Gesture, class... Arguments>
    std::shared_ptr<Gesture> addGesture(Arguments... arguments) const {
        const auto node = gestureNode();
        return node ? create<Gesture>(node, arguments...) : nullptr;
    }

protected:
    virtual std::shared_ptr<Node> gestureNode() const = 0;
    virtual std::vector<std::shared_ptr<IDisplayElement>> findChildrenElements(const Class& contract,
                                                                               Search search) const = 0;
};

} // namespace sorbel
