/*
 * Seeds a generator from the bits of the time and a counter shared by all threads, so that two
 * made at the same moment still differ.
 */
#include "brisnel/common/random/PseudoRandom.h"

#include "platform/runtime/Clock.h"

#include <atomic>

namespace brisnel {

namespace {

std::atomic<std::uint32_t> nextSeedExtra = 0x8C49D501;

} // namespace

PseudoRandom::PseudoRandom() : PseudoRandom(Clock::current().wallTime(), nextSeedExtra++) {}

PseudoRandom::PseudoRandom(double time, std::uint32_t seedExtra) {
    const auto bits = std::bit_cast<std::uint64_t>(time);
    const std::uint32_t high = static_cast<std::uint32_t>(bits >> 32) + seedExtra;
    // setSeed() drops the upper half of the high word, so that half is added to the low one.
    setSeed(high, static_cast<std::uint32_t>(bits) + (high >> 16));
}

} // namespace brisnel
