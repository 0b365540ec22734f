/*
 * Deals out indexes from a shuffled list, and shuffles it again once the cursor has reached the
 * end, which is also where it starts.
 */
#include "sorbel/audio/AudioVariationTracker.h"

#include "sorbel/core/MathUtils.h"

#include <numeric>

namespace sorbel {

AudioVariationTracker::AudioVariationTracker(std::size_t count) : _indexes(count), _cursor(count) {
    std::iota(_indexes.begin(), _indexes.end(), std::size_t(0));
}

std::size_t AudioVariationTracker::nextIndex() {
    if (_cursor == _indexes.size())
        shuffle();
    return _indexes[_cursor++];
}

void AudioVariationTracker::shuffle() {
    _cursor = 0;
    const std::size_t last = _indexes.back();
    const int count = static_cast<int>(_indexes.size());
    for (int place = 0; place < count - 1; ++place)
        std::swap(_indexes[place], _indexes[rnd(place, count)]);
    // After 2, 0, 1 a new order 1, 2, 0 would repeat the 1, so its first place is swapped with a
    // later one. A single alternative has to repeat.
    if (count > 1 && _indexes.front() == last)
        std::swap(_indexes.front(), _indexes[rnd(1, count)]);
}

} // namespace sorbel
