/*
 * Adds up how far a note is off its pitch: a fall that shrinks to a thousandth within its seconds,
 * and a late vibrato.
 */
#include "packer/Instrument.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace packer {

double Bend::at(double time) const {
    constexpr double settles = 0.25, swingsEach = 0.18;
    const double left = fall != 0 ? fall * std::pow(0.001, time / seconds) : 0;
    if (vibrato == 0 || time < settles)
        return left;
    return left + vibrato * std::min(1.0, time / settles - 1) * std::sin(2 * std::numbers::pi * time / swingsEach);
}

} // namespace packer
