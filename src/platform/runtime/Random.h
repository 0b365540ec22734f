#pragma once

#include "platform/core/Layers.h"

#include <functional>
#include <random>

namespace platform {

/// The general source of chance, for all that is not a spin's outcome.
class Random {
public:
    /// Uniform in [0, 1).
    static double next() { return _source(); }

    /// Replaces the source: by a fixed seed, or in a test by fixed values.
    static void seed(std::uint64_t seed) {
        _source = [engine = std::mt19937_64(seed)]() mutable { return std::generate_canonical<double, 53>(engine); };
    }
    static void setSource(std::function<double()> source) { _source = std::move(source); }

private:
    static inline std::function<double()> _source = [engine = std::mt19937_64(std::random_device()())]() mutable {
        return std::generate_canonical<double, 53>(engine);
    };
};

} // namespace platform
