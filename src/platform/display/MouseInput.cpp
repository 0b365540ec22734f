/*
 * Turns pointer positions into mouse events on the nodes of a stage. Both entry points first go to
 * the position, which raises the out, roll and over events against the path that was under the
 * mouse before, and then raise their own event on the innermost node. Paths are held weakly, so a
 * node that a listener destroys is skipped.
 */
#include "platform/display/MouseInput.h"

#include "platform/runtime/Loop.h"

namespace platform {
namespace {

bool isSame(const std::weak_ptr<Node>& a, const std::weak_ptr<Node>& b) {
    // Compares ownership, not addresses, so two references to one node still match after it has
    // expired.
    return !a.owner_before(b) && !b.owner_before(a);
}

bool isIn(const std::vector<std::weak_ptr<Node>>& path, const std::weak_ptr<Node>& node) {
    return std::ranges::any_of(path, [&](const auto& other) { return isSame(node, other); });
}

} // namespace

void MouseInput::add(TouchPhase phase, Point position) {
    goTo(position);
    _mouse.isButtonDown = phase == TouchPhase::began || phase == TouchPhase::moved;
    if (phase == TouchPhase::ended)
        return release();
    if (phase == TouchPhase::began)
        _pressed = _under;
    raise(_under.front(), phase == TouchPhase::began ? MouseEvent::mouseDown : MouseEvent::mouseMove);
}

void MouseInput::release() {
    const Path released = _under;
    // Emptied before any listener runs, so a press serves for one click at most.
    const Path pressed = std::exchange(_pressed, {});
    raise(released.front(), MouseEvent::mouseUp);
    // From one part of a button to another it is still a click, on what holds them both.
    const auto clicked = std::ranges::find_if(released, [&](const auto& node) { return isIn(pressed, node); });
    if (clicked != released.end())
        raise(*clicked, MouseEvent::click);
}

void MouseInput::turnWheel(int notches) {
    goTo(_mouse.position);
    _mouse.wheel = notches;
    raise(_under.front(), MouseEvent::mouseWheel);
    // Later events carry the same _mouse and must not repeat the turn.
    _mouse.wheel = 0;
}

MouseInput::Path MouseInput::pathTo(Point position) const {
    Path path;
    Node* hit = _stage.hitTest(position);
    // The stage stands in for a miss, so a path is not empty and front() may be called on it.
    for (Node* node = hit ? hit : &_stage; node; node = node->parent())
        path.push_back(sharedFrom(node));
    return path;
}

void MouseInput::goTo(Point position) {
    _mouse.position = position;
    const Path left = std::exchange(_under, pathTo(position));
    // A copy, since a listener may bring about another move and replace _under while this one is
    // being told.
    const Path entered = _under;
    if (!left.empty() && isSame(left.front(), entered.front()))
        return;
    if (!left.empty())
        raise(left.front(), MouseEvent::mouseOut);
    for (const auto& node : left)
        if (!isIn(entered, node))
            raise(node, MouseEvent::rollOut, false);
    for (const auto& node : entered)
        if (!isIn(left, node))
            raise(node, MouseEvent::rollOver, false);
    raise(entered.front(), MouseEvent::mouseOver);
}

void MouseInput::raise(const std::weak_ptr<Node>& target, EventType type, bool bubbles) const {
    if (const auto node = target.lock())
        Loop::current().guard([&] { node->dispatchEvent(*create<MouseEvent>(type, _mouse, bubbles)); });
}

} // namespace platform
