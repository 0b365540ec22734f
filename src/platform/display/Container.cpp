/*
 * Holds an ordered list of children and keeps it in step with the parent pointer inside each
 * child. Adding first takes the node out of its former parent, so that it sits in one list at a
 * time. Adding, removing and sorting end in changed(), and render() passes hasChanged() on to the
 * painter. Touches walk the list from the back, drawing from the front, so the child drawn last is
 * asked first.
 */
#include "platform/display/Container.h"

#include "platform/runtime/Error.h"

namespace platform {
namespace {

Error outOfBounds() {
    return Error("The supplied index is out of bounds.", 2006, "RangeError");
}

} // namespace

// Children can outlive the container through other shared pointers, and their raw parent pointer
// would then dangle.
Container::~Container() {
    for (const auto& child : _children)
        child->_parent = nullptr;
}

void Container::addChildAt(const std::shared_ptr<Node>& child, std::size_t index) {
    if (!child)
        throw Error("There is no child to add", 2007, "TypeError");
    if (index > _children.size())
        throw outOfBounds();
    // contains() starts at the node itself, so this also refuses adding a container to itself. A
    // cycle would keep the walk up the parents from ending.
    const auto* container = dynamic_cast<const Container*>(child.get());
    if (container && container->contains(*this))
        throw Error("A node cannot be added below itself.", 2150, "ArgumentError");

    // The argument may refer to an element of this very list, as it does from setChildIndex(), and
    // the removal erases that element.
    const std::shared_ptr<Node> held = child;
    held->removeFromParent();
    // The index was checked before the removal, which may have shortened this list. With three
    // children, addChild() of the first passes 3, but two are left, so it goes in at 2.
    _children.insert(_children.begin() + std::min(index, _children.size()), held);
    held->_parent = this;
    changed();
}

void Container::removeChild(Node& child) {
    if (const int index = childIndex(child); index >= 0)
        removeChildAt(index);
}

void Container::removeChildAt(std::size_t index) {
    // The copy keeps the child alive past the erasure, until its parent is cleared.
    const std::shared_ptr<Node> child = _children[existing(index)];
    _children.erase(_children.begin() + index);
    child->_parent = nullptr;
    changed();
}

void Container::removeChildren() {
    while (!_children.empty())
        removeChildAt(_children.size() - 1);
}

std::shared_ptr<Node> Container::childNamed(std::string_view name) const {
    const auto found =
        std::find_if(_children.begin(), _children.end(), [&](const auto& child) { return child->name() == name; });
    return found == _children.end() ? nullptr : *found;
}

int Container::childIndex(const Node& child) const {
    if (child.parent() != this)
        return -1;
    // The parent check above ensures that this search succeeds.
    const auto place =
        std::find_if(_children.begin(), _children.end(), [&](const auto& other) { return other.get() == &child; });
    return static_cast<int>(place - _children.begin());
}

bool Container::contains(const Node& node) const {
    const Node* ancestor = &node;
    while (ancestor && ancestor != this)
        ancestor = ancestor->parent();
    return ancestor;
}

void Container::sortChildren(const std::function<bool(const Node&, const Node&)>& isBefore) {
    // By insertion: unlike std::stable_sort it bears a comparison that contradicts itself, and it is quick when little
    // is out of order.
    for (std::size_t end = 1; end < _children.size(); ++end) {
        // Everything before `end` is in order already. Keys 1, 3, 2 with end = 2: place goes back
        // to 1, and the rotation gives 1, 2, 3. Equal ones stop the walk, which keeps their order.
        std::size_t place = end;
        while (place > 0 && isBefore(*_children[end], *_children[place - 1]))
            --place;
        std::rotate(_children.begin() + place, _children.begin() + end, _children.begin() + end + 1);
    }
    changed();
}

Node* Container::findTouched(Point point, Hearer hearer) {
    if (!isVisible() || !isTouchable())
        return nullptr;
    Node* touched = findTouchedChild(point, hearer);
    // Whoever listens here gets what none of the children listens for itself.
    if (!touched && hearer == Hearer::none && isListeningForTouches())
        touched = findTouchedChild(point, Hearer::above);
    // Without mouse children, the child that was hit only proves that the container was hit, and
    // the container answers in its stead.
    if (!touched || _hasMouseChildren)
        return touched;
    return isMouseEnabled() ? this : nullptr;
}

Node* Container::findTouchedChild(Point point, Hearer hearer) const {
    for (auto child = _children.rbegin(); child != _children.rend(); ++child) {
        // It may stay in its place for a while, unseen.
        if ((*child)->isDisposed())
            continue;
        const Matrix matrix = (*child)->matrix();
        // The inverse of a flattened matrix sends every point to the origin, which could pass for
        // a hit.
        if (!matrix.hasExtent())
            continue;
        if (Node* touched = (*child)->findTouched(matrix.inverse() * point, hearer))
            return touched;
    }
    return nullptr;
}

void Container::dispose() {
    // The list is emptied first, so that a child's dispose() cannot change what this loop walks
    // over.
    for (const auto& child : std::exchange(_children, {})) {
        child->_parent = nullptr;
        child->dispose();
    }
    Described::dispose();
}

void Container::render(Painter& painter, const DrawState& state) {
    painter.drawKept(_kept, state, hasChanged(), [&] {
        for (const auto& child : _children)
            child->draw(painter, state);
    });
}

Rect Container::contentBounds(const Matrix& matrix) const {
    if (_children.empty())
        return matrix * Rect{};
    // Starts from the first child, since uniting with an empty Rect would pull in the origin: a
    // child from 100 to 150 would yield 0 to 150.
    Rect bounds = _children[0]->contentBounds(matrix * _children[0]->matrix());
    for (std::size_t index = 1; index < _children.size(); ++index)
        bounds = bounds.united(_children[index]->contentBounds(matrix * _children[index]->matrix()));
    return bounds;
}

// Also catches the -1 of childIndex(), which setChildIndex() passes on as a huge unsigned number.
std::size_t Container::existing(std::size_t index) const {
    if (index >= _children.size())
        throw outOfBounds();
    return index;
}

} // namespace platform
