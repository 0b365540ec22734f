#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// Has the container that it lies in show only what is within the bounds of this view.
class ClipRectView : public Described<ClipRectView, View> {
public:
    explicit ClipRectView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
        const auto container = this->element()->parent();
        _clipRect = this->element()->getBounds(container ? *container : *this->element());
        if (const auto clippable = std::dynamic_pointer_cast<IClippableDisplayElementContainer>(container))
            clippable->setClipRect(_clipRect);
    }

    /// What is seen of the container, in its space.
    const Rect& clipRect() const { return _clipRect; }

private:
    Rect _clipRect;
};

} // namespace sorbel
