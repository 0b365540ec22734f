#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// Has the container that it lies in show only what is within the bounds of this view.
class ClipRectView : public platform::Described<ClipRectView, View> {
public:
    explicit ClipRectView(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {
        const auto container = std::dynamic_pointer_cast<IClippableDisplayElementContainer>(this->element()->parent());
        if (container)
            container->setClipRect(this->element()->getBounds(*container));
    }
};

} // namespace sorbel
