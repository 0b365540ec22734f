#pragma once

#include <cstdint>
#include <random>

/// What a seed leaves to chance, the same way each time.
class Chance {
public:
    explicit Chance(std::uint32_t seed) : _random(seed) {}

    /// From 0 on, without the end.
    int upTo(int end) { return std::uniform_int_distribution(0, end - 1)(_random); }
    double upTo(double end) { return std::uniform_real_distribution(0.0, end)(_random); }
    /// One of those in the list, which isn't empty.
    template <class List>
    const auto& anyOf(const List& list) {
        return list[upTo(static_cast<int>(std::size(list)))];
    }

private:
    std::mt19937 _random;
};
