/*
 * Lets a particle system be driven through the element contract: starting, stopping, its
 * description and the passing of time all go on to the wrapped node by way of ask and tell. The
 * element keeps no state of its own here.
 */
#pragma once

#include "sorbel/display/element/IParticleDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/particle/ParticleSystem.h"

namespace sorbel {

/// The element over a particle system.
class VitrelParticleDisplayElement : public Described<VitrelParticleDisplayElement, VitrelDisplayElement>,
                                     public virtual IParticleDisplayElement {
public:
    explicit VitrelParticleDisplayElement(std::shared_ptr<ParticleSystem> particles)
        : Described(std::move(particles)) {}

    void start() override { tell(&ParticleSystem::start); }
    void stop() override { tell(&ParticleSystem::stop); }
    ParticleDescription particleDescription() const override { return ask(&ParticleSystem::description); }
    void setParticleDescription(const ParticleDescription& description) override {
        tell(&ParticleSystem::setDescription, description);
    }

    // Ticks come in milliseconds and are passed on in seconds, so 500 becomes 0.5.
    void onTick(std::uint32_t deltaMs) override { tell(&ParticleSystem::advance, deltaMs * 0.001); }
};

} // namespace sorbel
