#pragma once

#include "platform/core/EventDispatcher.h"
#include "platform/display/DrawState.h"

#include <cstdint>
#include <optional>
#include <string>

namespace platform {

class Container;
class Stage;
class Painter;

/// What nodes can be built from. Builders derive their descriptions from it, and leave them with the nodes.
class Blueprint {
public:
    virtual ~Blueprint() = default;
};

/// Something on the display list: a place, a size and a look, in the space of its parent. Events that it raises can
/// bubble up to its ancestors.
class Node : public Described<Node, EventDispatcher> {
public:
    /// Empty unless given. Searches find the node by it.
    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }

    /// What the node was built from; none for one made in code.
    const std::shared_ptr<const Blueprint>& blueprint() const { return _blueprint; }
    void setBlueprint(std::shared_ptr<const Blueprint> blueprint) { _blueprint = std::move(blueprint); }

    double x() const { return _x; }
    double y() const { return _y; }
    void setX(double x) { set(_x, x); }
    void setY(double y) { set(_y, y); }
    void setPosition(double x, double y) {
        setX(x);
        setY(y);
    }

    /// The point of the node's own space that lies at its position, and that it turns and scales about.
    double pivotX() const { return _pivotX; }
    double pivotY() const { return _pivotY; }
    void setPivotX(double x) { set(_pivotX, x); }
    void setPivotY(double y) { set(_pivotY, y); }

    virtual double scaleX() const { return _scaleX; }
    virtual double scaleY() const { return _scaleY; }
    virtual void setScaleX(double scale) { set(_scaleX, scale); }
    virtual void setScaleY(double scale) { set(_scaleY, scale); }

    /// In radians, clockwise.
    double rotation() const { return _rotation; }
    void setRotation(double radians);

    /// The size of the node's bounds in its parent's space. Setting it scales the node from its natural size.
    virtual double width() const { return contentBounds(matrix()).width; }
    virtual double height() const { return contentBounds(matrix()).height; }
    virtual void setWidth(double width);
    virtual void setHeight(double height);

    double alpha() const { return _alpha; }
    void setAlpha(double alpha) { set(_alpha, alpha); }
    bool isVisible() const { return _isVisible; }
    void setVisible(bool isVisible) { set(_isVisible, isVisible); }
    BlendMode blendMode() const { return _blendMode; }
    void setBlendMode(BlendMode mode) { set(_blendMode, mode); }

    /// Whether touches reach the node and what is below it.
    bool isTouchable() const { return _isTouchable; }
    void setTouchable(bool isTouchable) { _isTouchable = isTouchable; }
    /// Decoration takes touches only as a part of something that listens for them; others pass through it. A node that
    /// was never told is what its parent is, so what comes into a place later is touched like what was there before.
    void setDecoration(bool isDecoration) { _isDecoration = isDecoration; }
    /// Whether the mouse shows over the node that it can be pressed.
    bool hasHandCursor() const { return _hasHandCursor; }
    void setHandCursor(bool hasHandCursor) { _hasHandCursor = hasHandCursor; }
    /// Whether touches reach the node itself, whatever is below it.
    bool isMouseEnabled() const { return _isMouseEnabled; }
    void setMouseEnabled(bool isEnabled) { _isMouseEnabled = isEnabled; }

    /// Has the node drawn only within the bounds of another one, which isn't seen itself meanwhile. None: all of it.
    void setMask(const std::shared_ptr<Node>& mask);

    Container* parent() const { return _parent; }
    /// The top of the tree that the node is in: the node itself when it has no parent.
    const Node& root() const;
    /// The stage that the node is on, if it is on one.
    Stage* stage() const;
    void removeFromParent();

    /// From the node's own space to its parent's, or to that of any node of the same tree.
    Matrix matrix() const;
    Matrix matrixTo(const Node& space) const;
    /// The smallest rectangle around the node, invisible parts included, in the space of another node.
    Rect bounds(const Node& space) const { return contentBounds(matrixTo(space)); }

    /// The topmost node at a point of this node's space that takes touches: this one, one below it, or none.
    Node* hitTest(Point point) { return findTouched(point, Hearer::none); }

    /// Lets go of everything that the node holds, and of its listeners. The node stays where it is and draws nothing
    /// more. Disposing of it again does no harm.
    virtual void dispose();
    bool isDisposed() const { return _isDisposed; }

    /// Draws the node with its own place and look, as its parent does.
    void draw(Painter& painter, const DrawState& parent);
    /// While there is one, all that changes is scenery: it moves by itself for as long as it is shown, and nobody waits
    /// for it. So a picture can pass before it is seen.
    class Scenery {
    public:
        explicit Scenery(bool isScenery) : _isOuter(std::exchange(_isSceneryMoving, _isSceneryMoving || isScenery)) {}
        ~Scenery() { _isSceneryMoving = _isOuter; }
        Scenery(const Scenery&) = delete;
        Scenery& operator=(const Scenery&) = delete;

    private:
        const bool _isOuter;
    };

    /// Whether the node, or one below it, looks different from the last picture.
    bool hasChanged() const { return _changedFor >= marked(Change::scenery); }
    /// Whether that is more than scenery.
    bool hasChangedAtOnce() const { return _changedFor == marked(Change::atOnce); }
    /// To be called once the screen's picture has been drawn: changes from now on are for the next one.
    static void endPicture() { ++_nextPicture; }
    /// The number of the picture that is drawn next, or right now.
    static std::uint64_t nextPicture() { return _nextPicture; }

protected:
    /// Whether something above the node listens for touches, so that decoration takes them, too.
    enum class Hearer { none, above };
    virtual Node* findTouched(Point point, Hearer hearer);
    bool isListeningForTouches() const;

    /// Draws what is in the node. The state is the node's own.
    virtual void render(Painter&, const DrawState&) {}
    /// The bounds of what is in the node, taken from its own space by the matrix. By default a point.
    virtual Rect contentBounds(const Matrix& matrix) const { return matrix * Rect{}; }

    /// To be called when the node will look different. What hasn't changed is not drawn anew.
    void changed() {
        const std::uint64_t mark = marked(_isSceneryMoving ? Change::scenery : Change::atOnce);
        if (_changedFor < mark)
            tellAncestors(mark);
    }
    /// Changes a field that the node's look goes by.
    template <class T>
    void set(T& field, const T& value) {
        if (field == value)
            return;
        field = value;
        changed();
    }
    EventDispatcher* eventParent() const override;

private:
    friend class Container;

    enum class Change { scenery, atOnce };

    /// A greater number for each picture, and in one of them for the change that matters more.
    static std::uint64_t marked(Change change) { return 2 * _nextPicture + static_cast<int>(change); }

    bool isDecoration() const;
    void tellAncestors(std::uint64_t mark);
    void drawMasked(Painter& painter, const DrawState& state);

    static inline std::uint64_t _nextPicture = 1;
    static inline bool _isSceneryMoving = false;

    Container* _parent = nullptr;
    std::uint64_t _changedFor = 0;
    double _x = 0;
    double _y = 0;
    double _pivotX = 0;
    double _pivotY = 0;
    double _scaleX = 1;
    double _scaleY = 1;
    double _sine = 0;
    double _cosine = 1;
    double _alpha = 1;
    BlendMode _blendMode;
    bool _isVisible = true;
    bool _isTouchable = true;
    bool _isMouseEnabled = true;
    bool _hasHandCursor = false;
    std::optional<bool> _isDecoration;
    bool _isMasked = false;
    bool _isMask = false;
    bool _isDisposed = false;
    double _rotation = 0;
    std::string _name;
    std::shared_ptr<const Blueprint> _blueprint;
    std::weak_ptr<Node> _mask;
};

} // namespace platform
