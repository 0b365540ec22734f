/*
 * Draws whole numbers and weighted indices from the thread's generator. The single draws walk
 * through the weights each time, while WeightedDraw prepares running sums and a table of starting
 * points once, so that next() has only a short search left.
 */
#include "brisnel/common/random/RandomNumberGeneratorUtil.h"

#include <algorithm>
#include <numeric>

namespace brisnel {

std::int32_t RandomNumberGeneratorUtil::getRandomIntInRange(std::int32_t min, std::int32_t max) {
    // Counted in 64 bits, as the whole range of int32 would overflow. A count that is too large or
    // below 1 becomes 0, on which nextInt() throws.
    const std::int64_t count = std::int64_t(max) - min + 1;
    return min + getNextInt(count > 0x7FFFFFFF ? 0 : static_cast<std::int32_t>(std::max<std::int64_t>(count, 0)));
}

std::size_t RandomNumberGeneratorUtil::getRandomIndexWithUintWeight(std::span<const std::uint32_t> weights) {
    const std::uint64_t total = std::accumulate(weights.begin(), weights.end(), std::uint64_t(0));
    std::uint32_t rest = getNextInt(total > 0x7FFFFFFF ? 0 : static_cast<std::int32_t>(total));
    std::size_t index = 0;
    // With weights 2, 0, 3 and 3 drawn, 2 is taken off, then 0, and the remaining 1 falls under
    // the last weight: index 2.
    while (rest >= weights[index])
        rest -= weights[index++];
    return index;
}

WeightedDraw::WeightedDraw(std::span<const std::uint32_t> weights) {
    constexpr std::uint64_t mostStarts = 1024;
    std::uint64_t total = 0;
    for (const std::uint32_t weight : weights)
        _sums.push_back(static_cast<double>(total += weight));
    // Keeps the table to 1024 entries at most: a total of 5000 needs a shift of 3, which makes 625
    // blocks of 8.
    while (total >> _shift >= mostStarts)
        ++_shift;
    std::uint32_t index = 0;
    for (std::uint64_t start = 0; start < total; start += std::uint64_t(1) << _shift) {
        while (_sums[index] <= static_cast<double>(start))
            ++index;
        _starts.push_back(index);
    }
}

std::size_t WeightedDraw::next() const {
    if (!isPossible())
        throw Error("A draw over weights that are all 0");
    const double drawn = _sums.back() * RandomNumberGeneratorUtil::getRandom();
    std::size_t index = _starts[static_cast<std::uint64_t>(drawn) >> _shift];
    // The table gives the first index whose sum lies above the start of the block, so the search
    // only ever has to go forward.
    while (drawn >= _sums[index])
        ++index;
    return index;
}

} // namespace brisnel
