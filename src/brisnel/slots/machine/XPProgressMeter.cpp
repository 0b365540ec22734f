/*
 * Starts the gleam only for a value that differs from the present progress.
 */
#include "brisnel/slots/machine/XPProgressMeter.h"

namespace brisnel {

void XPProgressMeter::setNextValue(double value, double seconds) {
    if (progress() != value)
        _meterAnim->playDisplayState("anim");
    Described::setNextValue(value, seconds);
}

} // namespace brisnel
