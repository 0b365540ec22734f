#pragma once

#include "brisnel/common/random/PseudoRandom.h"

#include <memory>
#include <span>
#include <vector>

namespace brisnel {

/// Something that takes part in a weighted draw.
class WeightedObject {
public:
    virtual ~WeightedObject() = default;
    virtual std::uint32_t weight() const = 0;
};

/// The draws that decide the game, all from one generator, so that they follow from its seed in their order.
class RandomNumberGeneratorUtil {
public:
    /// There is one for each thread, so that simulations can run side by side; the game has one thread.
    static PseudoRandom& generator() {
        static thread_local PseudoRandom generator;
        return generator;
    }

    static std::int32_t getNextInt(std::int32_t n) { return generator().nextInt(n); }
    /// Both ends included. Throws when there is nothing between them.
    static std::int32_t getRandomIntInRange(std::int32_t min, std::int32_t max);
    /// In [0, 1).
    static double getRandom() {
        constexpr std::int32_t steps = 0x7FFFFFFF;
        return generator().nextInt(steps) / double(steps);
    }
    static double getRandomNumberInRange(double min, double max) { return min + (max - min) * getRandom(); }

    /// The index of one of the weights, each as likely as its weight says. Throws when they are all 0.
    static std::size_t getRandomIndexWithUintWeight(std::span<const std::uint32_t> weights);
    /// The same for objects, of which some may be missing.
    template <class T>
    static std::size_t getRandomIndexWithWeightedObject(const std::vector<std::shared_ptr<T>>& objects) {
        std::vector<std::uint32_t> weights;
        for (const std::shared_ptr<T>& object : objects)
            weights.push_back(object ? object->weight() : 0);
        return getRandomIndexWithUintWeight(weights);
    }
};

/// A real draw over weights that stay the same, made ready for many draws.
class WeightedDraw {
public:
    explicit WeightedDraw(std::span<const std::uint32_t> weights);

    /// False when all weights are 0.
    bool isPossible() const { return !_starts.empty(); }
    /// The index of one of the weights. Throws when the draw isn't possible.
    std::size_t next() const;

private:
    /// Each weight added to those before it.
    std::vector<double> _sums;
    /// Where the search among the sums begins: by the whole part of the number drawn, without its lowest bits.
    std::vector<std::uint32_t> _starts;
    int _shift = 0;
};

} // namespace brisnel
