#pragma once

#include "platform/display/BlendMode.h"
#include "platform/runtime/Random.h"

#include <pugixml.hpp>

#include <array>

namespace sorbel {

/// A quantity that differs from particle to particle: up to the variance more or less than the value.
struct Varied {
    double draw() const { return value + variance * (Random::next() * 2 - 1); }

    double value = 0;
    double variance = 0;
};

/// Red, green, blue and alpha, each from 0 to 1.
using VariedColor = std::array<Varied, 4>;

/// What the particles of an emitter are like, as a particle file gives it. Lengths are in units of the layout, times in
/// seconds and angles in radians, clockwise from the right.
struct ParticleDescription {
    ParticleDescription() = default;
    /// Throws when the file asks for a blending that there is none of. What else it lacks keeps particles from showing.
    explicit ParticleDescription(pugi::xml_node file);

    static constexpr double shortestLife = 0.01;

    /// They circle around the emitter and come closer, instead of flying away from it.
    bool isRadial = false;
    /// How long the emitter works once it was started; 0 or less means until it is stopped.
    double duration = 0;
    /// So many at a time, and so many for each life span.
    int maxParticles = 0;
    Varied lifespan;

    /// Where they come into being, around the emitter.
    Varied x;
    Varied y;
    /// The direction that they fly in, or the place on the circle where they begin.
    Varied angle;

    Varied speed;
    double gravityX = 0;
    double gravityY = 0;
    /// Away from the emitter, and across.
    Varied radialAcceleration;
    Varied tangentialAcceleration;

    /// Where the circle begins. Closer than the inner radius, a particle ends.
    Varied radius;
    double innerRadius = 0;
    Varied rotatePerSecond;

    /// The longer side of the picture, at the start of a particle's life and at its end. So with the others.
    Varied startSize;
    Varied endSize;
    Varied startRotation;
    Varied endRotation;
    VariedColor startColor;
    VariedColor endColor;
    BlendMode blendMode;
    /// Whether what is drawn has its colours multiplied by the particle's alpha. Without, a particle that fades shines
    /// on.
    bool isColorFading = true;
};

} // namespace sorbel
