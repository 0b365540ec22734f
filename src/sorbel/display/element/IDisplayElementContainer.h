#pragma once

#include "platform/core/Callback.h"
#include "sorbel/display/element/IDisplayElement.h"

#include <optional>

namespace sorbel {

/// Who gets the touches on what a container holds. With nobody, they go to what lies behind it.
enum class Touched { children, container, nobody };

/// An element that holds others, drawn from the first to the last, and plays the display states of its layout.
class IDisplayElementContainer : public virtual IDisplayElement {
public:
    using StateCallback = Callback<void(IDisplayElementContainer&)>;

    /// A child that has another parent leaves it; one that is here already moves.
    void addChild(const IDisplayElement& child) { addChildAt(child, numChildren()); }
    virtual void addChildAt(const IDisplayElement& child, int index) = 0;
    virtual void removeChild(const IDisplayElement& child) = 0;
    virtual void removeChildAt(int index) = 0;
    virtual int numChildren() const = 0;
    /// Whether the element is this one or anywhere below it.
    virtual bool contains(const IDisplayElement& element) const = 0;
    virtual void setChildIndex(const IDisplayElement& child, int index) = 0;
    /// -1 for an element that is no child of this one.
    virtual int getChildIndex(const IDisplayElement& child) const = 0;
    virtual std::shared_ptr<IDisplayElement> getChildElementAt(int index) const = 0;

    virtual void setTouched(Touched touched) = 0;

    /// Draws the content from now on as it is now, faster, until it is unflattened.
    virtual void flatten() = 0;
    virtual void unflatten() = 0;

    /// Plays a display state in place of the current one, and calls back after its last play. An endless one plays
    /// until it is stopped, without a call. False when the layout has no such state.
    virtual bool playDisplayState(std::string_view name, StateCallback onComplete = {}, int times = once,
                                  double playbackSpeed = 1) = 0;
    /// Has the display state that plays go on at that speed.
    virtual void setPlaybackSpeed(double speed) = 0;
    /// Makes a display state ready, so that its first play costs less. False when the layout has no such state.
    virtual bool setUpDisplayState(std::string_view name) = 0;
    virtual void stopCurrentDisplayState() = 0;

    /// Has a container disposed of together with this one.
    virtual void addChildContainer(std::shared_ptr<IDisplayElementContainer> child) = 0;
};

class IClippableDisplayElementContainer : public virtual IDisplayElementContainer {
public:
    /// What is outside of this rectangle, in the container's own space, is neither drawn nor touched.
    virtual std::optional<Rect> clipRect() const = 0;
    virtual void setClipRect(const std::optional<Rect>& rectangle) = 0;
};

/// A container that shows its content through the pixels of a mask.
class IMaskedDisplayElement : public virtual IDisplayElementContainer {
public:
    /// The content is seen where the mask is opaque, or where it is transparent when inverted.
    virtual void setMask(const std::shared_ptr<IDisplayElement>& mask) = 0;
    virtual bool invertMask() const = 0;
    virtual void setInvertMask(bool isInverted) = 0;
};

} // namespace sorbel
