#pragma once

#include "sorbel/display/widget/UIProgressMeter.h"

namespace brisnel {

/// The player's experience on the way to the next level. It gleams when it moves.
class XPProgressMeter : public Described<XPProgressMeter, UIProgressMeter> {
public:
    explicit XPProgressMeter(std::shared_ptr<IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(Description<XPProgressMeter>& meter) { meter.assets<&XPProgressMeter::_meterAnim>(); }

    void setNextValue(double value, double seconds = 1) {
        if (progress() != value)
            _meterAnim->playDisplayState("anim");
        Described::setNextValue(value, seconds);
    }

private:
    std::shared_ptr<IDisplayElementContainer> _meterAnim;
};

} // namespace brisnel
