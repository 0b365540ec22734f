/*
 * Advances two root timelines with the game's ticks, one by seconds and one by frames.
 */
#include "sorbel/display/GlidelPlus.h"

#include "platform/tween/RootTimeline.h"

namespace sorbel {

void GlidelPlus::initGlidel() {
    _passedMs = _frames = 0;
    RootTimeline::of(TimeUnit::seconds).reset();
    RootTimeline::of(TimeUnit::frames).reset();
}

void GlidelPlus::tick(std::uint32_t deltaMs) {
    _passedMs += deltaMs;
    // Derived anew from the whole milliseconds, so rounding errors don't add up: 1500 gives 1.5.
    RootTimeline::of(TimeUnit::seconds).advanceTo(static_cast<double>(_passedMs) * 0.001);
    RootTimeline::of(TimeUnit::frames).advanceTo(static_cast<double>(++_frames));
}

} // namespace sorbel
