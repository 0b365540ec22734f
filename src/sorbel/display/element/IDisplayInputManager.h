#pragma once

#include "platform/core/Class.h"
#include "sorbel/core/Contracts.h"

#include <memory>

namespace platform {
class MouseEvent;
class TouchEvent;
} // namespace platform

namespace sorbel {

class IDisplayElement;

/// Hears that the pointer came over the element or left it.
class IRollHandler {
public:
    virtual ~IRollHandler() = default;
    virtual void onRollOver() = 0;
    virtual void onRollOut() = 0;
};

/// Hears a touch that began on the element and ended without having gone far from it.
class IClickHandler {
public:
    virtual ~IClickHandler() = default;
    virtual void onClick() = 0;
};

/// Hears a touch begin on the element, and how it ends: the finger is lifted there, or the press is given up. The
/// finger has gone far from the element then, or drags what the element lies in, or the touch was lost.
class IPressHandler {
public:
    virtual ~IPressHandler() = default;
    virtual void onPressStart() = 0;
    virtual void onPressEnd() = 0;
    virtual void onPressGivenUp() = 0;
};

/// Hears every touch event of the element.
class IVitrelTouchHandler {
public:
    virtual ~IVitrelTouchHandler() = default;
    virtual void onTouch(TouchEvent& event) = 0;
};

/// Hears a click with the touch event that ended it.
class IVitrelClickHandler {
public:
    virtual ~IVitrelClickHandler() = default;
    virtual void onClickWithTouchEvent(TouchEvent& event) = 0;
};

// These four come from the mouse of the classic display list alone.

/// Hears the mouse go down on the element, move anywhere with its button down, and be let go anywhere.
class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    virtual void onDragStart() = 0;
    virtual void onDragMove() = 0;
    virtual void onDragEnd() = 0;
};

class IMouseMoveHandler {
public:
    virtual ~IMouseMoveHandler() = default;
    virtual void onMouseMove(MouseEvent& event) = 0;
};

/// Hears each step of the mouse onto the element or anything below it, and off again.
class IMouseOverOutHandler {
public:
    virtual ~IMouseOverOutHandler() = default;
    virtual void onMouseOver(MouseEvent& event) = 0;
    virtual void onMouseOut(MouseEvent& event) = 0;
};

class IMouseWheelHandler {
public:
    virtual ~IMouseWheelHandler() = default;
    virtual void onMouseWheel(MouseEvent& event) = 0;
};

/// Delivers the input of one element to its handler, mostly the view that owns the element. A kind of input is named by
/// its contract, and delivered only while it is enabled: enableInputHandler<IClickHandler>().
class IDisplayInputManager : public IDisposable {
public:
    /// Does nothing when the handler doesn't have the contract, or when the display can't deliver it.
    template <class Contract>
    void enableInputHandler() {
        enableInputHandler(classOf<Contract>());
    }
    template <class Contract>
    void disableInputHandler() {
        disableInputHandler(classOf<Contract>());
    }
    template <class Contract>
    bool isInputHandlerEnabled() const {
        return isInputHandlerEnabled(classOf<Contract>());
    }

    /// Whether touches reach the element and what is below it. Where nobody hears them, they go on to what lies behind.
    virtual bool isTouchable() const = 0;
    virtual void setTouchable(bool isTouchable) = 0;

    /// Whether the mouse shows over the element that it can be pressed.
    virtual void setUseHandCursor(bool isUsed) = 0;

    /// Has the press that is under way given up, if there is one: no click follows.
    virtual void giveUpPress() = 0;

protected:
    virtual void enableInputHandler(const Class& contract) = 0;
    virtual void disableInputHandler(const Class& contract) = 0;
    virtual bool isInputHandlerEnabled(const Class& contract) const = 0;
};

class IDisplayInputManagerFactory {
public:
    virtual ~IDisplayInputManagerFactory() = default;
    /// The handler owns the manager, and disposes of it before it goes. Throws when the element is only a placeholder.
    virtual std::shared_ptr<IDisplayInputManager> createDisplayInputManager(Object& handler,
                                                                            const IDisplayElement& element) = 0;
};

} // namespace sorbel
