#pragma once

#include "platform/display/Geometry.h"

namespace sorbel {

/// A view that takes up another size in a grid than its element has.
class IUILayoutEntryView {
public:
    virtual ~IUILayoutEntryView() = default;
    virtual Point layoutSize() const = 0;
};

} // namespace sorbel
