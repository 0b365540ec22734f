#pragma once

#include <cstdint>

namespace sorbel {

/// The clock of all tweens, timelines and delayed calls. They move when the game ticks, and stand still while it is
/// paused.
class GlidelPlus {
public:
    /// Drops everything that plays and starts from 0.
    static void initGlidel();
    static void tick(std::uint32_t deltaMs);

private:
    static inline std::uint64_t _passedMs = 0;
    static inline std::uint64_t _frames = 0;
};

} // namespace sorbel
