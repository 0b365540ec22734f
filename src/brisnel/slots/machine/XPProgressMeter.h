#pragma once

#include "sorbel/display/widget/UIProgressMeter.h"

namespace brisnel {

/// The player's experience on the way to the next level. It gleams when it moves.
class XPProgressMeter : public platform::Described<XPProgressMeter, sorbel::UIProgressMeter> {
public:
    explicit XPProgressMeter(std::shared_ptr<sorbel::IDisplayElement> element) : Described(std::move(element)) {}

    static void describe(platform::Description<XPProgressMeter>& meter) {
        meter.assets<&XPProgressMeter::_meterAnim>();
    }

    void setNextValue(double value, double seconds = 1);

private:
    std::shared_ptr<sorbel::IDisplayElementContainer> _meterAnim;
};

} // namespace brisnel
