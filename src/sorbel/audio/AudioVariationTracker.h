#pragma once

#include <cstddef>
#include <vector>

namespace sorbel {

/// Whose turn it is among alternatives: all of them play in a random order before any plays again, and none plays twice
/// in a row.
class AudioVariationTracker {
public:
    /// There must be at least one.
    explicit AudioVariationTracker(std::size_t count);

    std::size_t nextIndex();

private:
    void shuffle();

    std::vector<std::size_t> _indexes;
    std::size_t _cursor;
};

} // namespace sorbel
