#pragma once

#include "platform/display/Node.h"
#include "platform/display/Painter.h"

#include <functional>
#include <vector>

namespace platform {

/// A node with children, the later ones in front of the earlier.
class Container : public Described<Container, Node> {
public:
    ~Container() override;

    const std::vector<std::shared_ptr<Node>>& children() const { return _children; }
    std::size_t numChildren() const { return _children.size(); }

    /// Puts a node in front, or at an index. It leaves its former parent; one that is here already moves.
    void addChild(const std::shared_ptr<Node>& child) { addChildAt(child, _children.size()); }
    void addChildAt(const std::shared_ptr<Node>& child, std::size_t index);

    /// Removing a child does not dispose of it. A node that isn't a child stays where it is.
    void removeChild(Node& child);
    void removeChildAt(std::size_t index);
    void removeChildren();

    const std::shared_ptr<Node>& childAt(std::size_t index) const { return _children[existing(index)]; }
    /// The first child of that name, or none.
    std::shared_ptr<Node> childNamed(std::string_view name) const;
    /// -1 for a node that isn't a child.
    int childIndex(const Node& child) const;
    void setChildIndex(Node& child, std::size_t index) { addChildAt(childAt(childIndex(child)), index); }

    /// Whether a node is this one or anywhere below it.
    bool contains(const Node& node) const;

    /// Sorts the children; those of which neither is before the other keep their order. Any comparison will do.
    void sortChildren(const std::function<bool(const Node&, const Node&)>& isBefore);

    /// Whether touches go to the children that they hit, and not to the container itself.
    bool hasMouseChildren() const { return _hasMouseChildren; }
    void setMouseChildren(bool hasMouseChildren) { _hasMouseChildren = hasMouseChildren; }
    /// Disposes of the children too.
    void dispose() override;

protected:
    Node* findTouched(Point point, Hearer hearer) override;
    void render(Painter& painter, const DrawState& state) override;
    Rect contentBounds(const Matrix& matrix) const override;

private:
    Node* findTouchedChild(Point point, Hearer hearer) const;
    std::size_t existing(std::size_t index) const;

    std::vector<std::shared_ptr<Node>> _children;
    Painter::Kept _kept;
    bool _hasMouseChildren = true;
};

} // namespace platform
