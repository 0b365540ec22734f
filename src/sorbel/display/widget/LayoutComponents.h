#pragma once

#include "sorbel/display/view/View.h"

namespace sorbel {

/// What is left of a room between the notch and the corners of a long screen. One that is narrower than the screen lies
/// between them.
Rect withoutNotch(Rect room);

/// Puts the origin of a view at a share of what its parent view shows of the screen: "layoutHAlignment" and
/// "layoutVAlignment", where 0.5 is the middle. An axis that the layout doesn't name stays as it is. Long screens have
/// a notch and round corners: nothing is put there.
class AlignmentByRegistrationComponent
    : public Described<AlignmentByRegistrationComponent, Object, IComponent, IStageResizeHandler> {
public:
    AlignmentByRegistrationComponent(View& view, const Record& params);

    void onStageResize() override;

private:
    View& _view;
    std::optional<double> _horizontal;
    std::optional<double> _vertical;
};

/// Gives a view, for all that is in it, a share of the room that its parent view has: "widthAllocation" and
/// "heightAllocation". On an axis that the layout doesn't name it has the room that it was drawn for.
class PercentageSizeAllocationComponent
    : public Described<PercentageSizeAllocationComponent, Object, IComponent, IStageResizeHandler> {
public:
    PercentageSizeAllocationComponent(View& view, const Record& params);

    void onStageResize() override;

private:
    Point designedSize() const;

    View& _view;
    std::optional<double> _width;
    std::optional<double> _height;
};

} // namespace sorbel
