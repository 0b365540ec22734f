#pragma once

#include "platform/core/Signal.h"
#include "sorbel/display/view/UIView.h"

namespace sorbel {

/// A bar that shows a share from 0 to 1, by the scale of its child "meter". A container "clippedMeter" in it is shown
/// up to there.
class UIProgressMeter : public Described<UIProgressMeter, UIContainerView> {
public:
    enum class Direction { horizontal, vertical };

    explicit UIProgressMeter(std::shared_ptr<IDisplayElement> element, Direction direction = Direction::horizontal)
        : Described(std::move(element)), _direction(direction) {}

    static void describe(Description<UIProgressMeter>& meter) {
        meter.property<&UIProgressMeter::progress, &UIProgressMeter::showProgress>("progress")
            .setUp<&UIProgressMeter::setUp>();
    }

    Signal<UIProgressMeter&> signalAnimationComplete;

    double progress() const { return _progress; }
    /// Shows the value at once, and ends a move without a signal.
    void setProgress(double progress);
    /// Moves from what is shown to the value. The signal tells of the end, unless another value comes before that.
    void setNextValue(double value, double seconds = 1);
    /// What the last move goes or went to.
    double targetValue() const { return _targetValue; }
    /// Stops where it is.
    void cancelAnimation();

    void dispose() override;

private:
    void setUp();
    void showProgress(double progress);
    void onAnimationComplete() { signalAnimationComplete.dispatch(*this); }

    Direction _direction;
    double _progress = 0;
    double _targetValue = 0;
    std::shared_ptr<IDisplayElement> _meter;
    std::shared_ptr<IClippableDisplayElementContainer> _clippedMeter;
};

} // namespace sorbel
