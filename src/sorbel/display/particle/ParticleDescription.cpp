/*
 * Turns the XML of a particle file into a ParticleDescription. The constructor reads single
 * values, colours and the blend mode in its initialisers, then walks a table for the quantities
 * that come with a variance. On the way, degrees become radians, and vertical values and angles
 * change their sign to suit the layout. A missing quantity stays not-a-number, while an unknown
 * blend factor throws.
 */
#include "sorbel/display/particle/ParticleDescription.h"

#include "platform/runtime/Error.h"
#include "sorbel/core/MathUtils.h"
#include "sorbel/core/Numbers.h"

#include <fmt/format.h>

#include <algorithm>

namespace sorbel {
namespace {

/// A quantity of the file, and the element that has its variance.
struct Quantity {
    const char* element;
    const char* variance;
    Varied ParticleDescription::* member;
    /// Below 0 where the file counts upwards or against the clock.
    double unit = 1;
};

constexpr double degree = degreesToRadians(1);

// The names must match the file to the letter, capitals included, since XML names are
// case-sensitive. A row without a unit takes its number as it is.
constexpr Quantity quantities[] = {
    {"particleLifeSpan", "particleLifespanVariance", &ParticleDescription::lifespan},
    {"startParticleSize", "startParticleSizeVariance", &ParticleDescription::startSize},
    {"finishParticleSize", "FinishParticleSizeVariance", &ParticleDescription::endSize},
    {"angle", "angleVariance", &ParticleDescription::angle, -degree},
    {"rotationStart", "rotationStartVariance", &ParticleDescription::startRotation, -degree},
    {"rotationEnd", "rotationEndVariance", &ParticleDescription::endRotation, -degree},
    {"speed", "speedVariance", &ParticleDescription::speed},
    {"radialAcceleration", "radialAccelVariance", &ParticleDescription::radialAcceleration, -1},
    {"tangentialAcceleration", "tangentialAccelVariance", &ParticleDescription::tangentialAcceleration, -1},
    {"maxRadius", "maxRadiusVariance", &ParticleDescription::radius},
    {"rotatePerSecond", "rotatePerSecondVariance", &ParticleDescription::rotatePerSecond, degree},
};

constexpr int sourceAlpha = 770;

/// The blend factors by their numbers in the file. What is to be multiplied by its alpha is drawn so, and that is then
/// no longer a factor.
constexpr struct {
    // A code can mean one thing as source and another as destination: sourceAlpha as source gives
    // one, because render multiplies the colours by alpha itself, but it stays a true factor as
    // destination.
    int code;
    BlendFactor source;
    BlendFactor destination;
} factors[] = {
    {0, BlendFactor::zero, BlendFactor::zero},
    {1, BlendFactor::one, BlendFactor::one},
    {768, BlendFactor::sourceColor, BlendFactor::sourceColor},
    {769, BlendFactor::oneMinusSourceColor, BlendFactor::oneMinusSourceColor},
    {sourceAlpha, BlendFactor::one, BlendFactor::sourceAlpha},
    {771, BlendFactor::oneMinusSourceAlpha, BlendFactor::oneMinusSourceAlpha},
    {772, BlendFactor::destinationAlpha, BlendFactor::destinationAlpha},
    {773, BlendFactor::oneMinusDestinationAlpha, BlendFactor::oneMinusDestinationAlpha},
    {774, BlendFactor::destinationColor, BlendFactor::destinationColor},
    {775, BlendFactor::oneMinusDestinationColor, BlendFactor::oneMinusDestinationColor},
};

/// Not-a-number when there is none.
double read(pugi::xml_node file, const char* element, const char* attribute = "value") {
    return parseLeadingNumber(file.child(element).attribute(attribute).value());
}

int readInteger(pugi::xml_node file, const char* element) {
    return toInt32(read(file, element));
}

VariedColor readColor(pugi::xml_node file, const char* element, const char* variance) {
    const auto channel = [&](const char* name) {
        return Varied{read(file, element, name), read(file, variance, name)};
    };
    return {channel("red"), channel("green"), channel("blue"), channel("alpha")};
}

const auto& readFactor(pugi::xml_node file, const char* element) {
    const int code = readInteger(file, element);
    const auto* factor =
        std::find_if(std::begin(factors), std::end(factors), [&](const auto& known) { return known.code == code; });
    if (factor == std::end(factors))
        throw Error(fmt::format("unsupported blending function: {}", code), 0, "ArgumentError");
    return *factor;
}

BlendMode readBlendMode(pugi::xml_node file) {
    const auto& source = readFactor(file, "blendFuncSource");
    const auto& destination = readFactor(file, "blendFuncDestination");
    // The name holds the codes, not the factors, so 770 with 1 and 1 with 1 get separate names
    // though both draw with one and one.
    return BlendMode::add(fmt::format("particles {} {}", source.code, destination.code), source.source,
                          destination.destination);
}

} // namespace

// The middle of x and y is 0, the emitter itself; only the spread comes from the file.
ParticleDescription::ParticleDescription(pugi::xml_node file)
    : isRadial(readInteger(file, "emitterType") == 1), duration(read(file, "duration")),
      maxParticles(readInteger(file, "maxParticles")), x{0, read(file, "sourcePositionVariance", "x")},
      y{0, -read(file, "sourcePositionVariance", "y")}, gravityX(read(file, "gravity", "x")),
      gravityY(-read(file, "gravity", "y")), innerRadius(read(file, "minRadius")),
      startColor(readColor(file, "startColor", "startColorVariance")),
      endColor(readColor(file, "finishColor", "finishColorVariance")), blendMode(readBlendMode(file)),
      isColorFading(readInteger(file, "blendFuncSource") == sourceAlpha) {
    // Only the value takes the sign of the unit; the variance is a width and takes just its size.
    // An angle of 90 with a variance of 10 becomes -1.571 and 0.175.
    for (const Quantity& quantity : quantities)
        this->*quantity.member = {read(file, quantity.element) * quantity.unit,
                                  read(file, quantity.variance) * std::abs(quantity.unit)};
    // The time between two particles is the life span divided by their number, so it must stay
    // above 0. Not-a-number fails this comparison and is kept, and then isEmitting is false.
    if (lifespan.value < shortestLife)
        lifespan.value = shortestLife;
}

} // namespace sorbel
