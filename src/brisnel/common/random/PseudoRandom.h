#pragma once

#include "platform/runtime/Error.h"

#include <bit>
#include <cstdint>

namespace brisnel {

/// The game's own generator, of the drand48 family: 48 bits of state, one multiplication a step. It serves chance in
/// play; it is not meant to withstand someone who wants to foresee it.
class PseudoRandom {
public:
    /// Seeded from the clock, and differently each time.
    PseudoRandom();
    PseudoRandom(double time, std::uint32_t seedExtra);

    void setSeed(std::uint32_t seedHigh, std::uint32_t seedLow) {
        _state = (std::uint64_t(seedHigh & 0xFFFF) << 32 | seedLow) ^ multiplier;
    }
    std::uint64_t state() const { return _state; }

    /// Uniform from 0 to n - 1. Throws when n is below 1.
    std::int32_t nextInt(std::int32_t n) {
        if (n < 1)
            throw Error("");
        if (std::has_single_bit(std::uint32_t(n)))
            return next(std::countr_zero(std::uint32_t(n)));
        // The last, incomplete run of n values below 2^31 is drawn again.
        std::int64_t drawn, value;
        do {
            drawn = next(31);
            value = drawn % n;
        } while (drawn - value + n > 1LL << 31);
        return static_cast<std::int32_t>(value);
    }

private:
    static constexpr std::uint64_t multiplier = 0x5DEECE66D;
    static constexpr std::uint64_t addend = 0xB;

    std::uint32_t next(int bits) {
        _state = (_state * multiplier + addend) & ((1ULL << 48) - 1);
        return _state >> (48 - bits);
    }

    std::uint64_t _state;
};

} // namespace brisnel
