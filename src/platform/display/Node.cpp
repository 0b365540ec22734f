/*
 * Places nodes in their tree, finds what a touch goes to, and draws them. Drawing runs downwards:
 * draw() folds the parent's matrix, alpha and blend mode into the node's own and hands the result
 * to render(). News runs upwards: a change marks the node and its visible ancestors with the
 * number of the next picture, so that those without a mark can be copied rather than drawn.
 */
#include "platform/display/Node.h"

#include "platform/display/Painter.h"
#include "platform/display/Stage.h"
#include "platform/display/TouchEvent.h"

namespace platform {

void Node::setRotation(double radians) {
    if (radians == _rotation)
        return;
    _rotation = radians;
    _sine = std::sin(radians);
    _cosine = std::cos(radians);
    changed();
}

// At scale 1, width() gives the natural width to divide by. An unrotated node 50 wide that is set
// to 150 gets scale 3, whatever it had before. One of no width keeps scale 1.
void Node::setWidth(double width) {
    setScaleX(1);
    if (const double natural = this->width(); natural != 0)
        setScaleX(width / natural);
}

void Node::setHeight(double height) {
    setScaleY(1);
    if (const double natural = this->height(); natural != 0)
        setScaleY(height / natural);
}

const Node& Node::root() const {
    const Node* node = this;
    while (node->_parent)
        node = node->_parent;
    return *node;
}

Stage* Node::stage() const {
    return dynamic_cast<Stage*>(const_cast<Node*>(&root()));
}

void Node::removeFromParent() {
    if (_parent)
        _parent->removeChild(*this);
}

Matrix Node::matrix() const {
    const double a = _scaleX * _cosine;
    const double b = _scaleX * _sine;
    const double c = -_scaleY * _sine;
    const double d = _scaleY * _cosine;
    // Moves the pivot onto the position: unrotated, with x 100, scale 2 and pivot 10, the shift is
    // 80, and 10 * 2 + 80 is 100 again.
    return {a, b, c, d, _x - a * _pivotX - c * _pivotY, _y - b * _pivotX - d * _pivotY};
}

Matrix Node::matrixTo(const Node& space) const {
    // Up to the first ancestor that both have, so that what is above it plays no part, and down again.
    Matrix up;
    for (const Node* shared = this; shared; shared = shared->_parent) {
        Matrix down;
        const Node* node = &space;
        for (; node && node != shared; node = node->_parent)
            down = node->matrix() * down;
        // The walk up from the space has met this ancestor. As down leads from the space to it,
        // the way back is the inverse.
        if (node)
            return down.inverse() * up;
        if (shared->_parent)
            up = shared->matrix() * up;
    }
    return up;
}

Node* Node::findTouched(Point point, Hearer hearer) {
    if (!_isVisible || !_isTouchable || !_isMouseEnabled || !contentBounds({}).contains(point))
        return nullptr;
    return hearer == Hearer::above || isListeningForTouches() || !isDecoration() ? this : nullptr;
}

bool Node::isListeningForTouches() const {
    static const EventType touch = TouchEvent::touch;
    return hasEventListener(touch);
}

bool Node::isDecoration() const {
    // The nearest node that was told decides, itself first; if none was, it isn't decoration.
    const Node* node = this;
    while (node->_parent && !node->_isDecoration)
        node = node->_parent;
    return node->_isDecoration.value_or(false);
}

void Node::dispose() {
    _isDisposed = true;
    removeEventListeners();
    changed();
}

void Node::setMask(const std::shared_ptr<Node>& mask) {
    // Clearing the former mask first lets the same one be set again and stay a mask.
    if (const auto former = _mask.lock())
        former->set(former->_isMask, false);
    if (mask)
        mask->set(mask->_isMask, true);
    _mask = mask;
    _isMasked = mask != nullptr;
    changed();
}

void Node::draw(Painter& painter, const DrawState& parent) {
    if (!_isVisible || _alpha <= 0 || _isDisposed || _isMask)
        return;
    const DrawState state{parent.matrix * matrix(), parent.alpha * _alpha,
                          _blendMode.isAuto() ? parent.blendMode : _blendMode};
    if (_isMasked)
        drawMasked(painter, state);
    else
        render(painter, state);
}

void Node::drawMasked(Painter& painter, const DrawState& state) {
    const auto mask = _mask.lock();
    // The mask is held weakly. Once it is gone, the node is drawn whole.
    if (!mask)
        return render(painter, state);
    // The mask may be anywhere, and moves without this node's noticing.
    Painter::drawAnewNextTime();
    painter.drawClipped(state.matrix * mask->bounds(*this), [&] { render(painter, state); });
}

/// What moves in something that isn't seen makes no difference to the picture.
void Node::tellAncestors(std::uint64_t mark) {
    // For picture 5 the mark is 10 for scenery and 11 for other changes, so the latter can
    // overwrite the former, but not the reverse.
    _changedFor = mark;
    for (Node* node = _parent; node && node->_isVisible && node->_changedFor < mark; node = node->_parent)
        node->_changedFor = mark;
}

EventDispatcher* Node::eventParent() const {
    return _parent;
}

} // namespace platform
