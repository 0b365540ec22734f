#pragma once

#include "sorbel/assets/AssetManager.h"
#include "sorbel/display/layout/DisplayElementDescription.h"
#include "sorbel/display/particle/ParticleSystem.h"

#include <map>

namespace sorbel {

/// Builds the emitters of layouts. Particle files are read once, and stay known when their pack is gone.
class ParticleSystemBuilder : public Described<ParticleSystemBuilder, Object> {
public:
    explicit ParticleSystemBuilder(std::shared_ptr<AssetManager> assetManager)
        : _assetManager(std::move(assetManager)) {}

    /// Throws when the particle file, or all of the pictures, can't be had.
    std::shared_ptr<ParticleSystem> build(const ParticleDisplayElementDescription& emitter);

private:
    const ParticleDescription& getParticleDescription(const std::string& name, const std::string& library);

    std::shared_ptr<AssetManager> _assetManager;
    /// By their names, and then by their libraries.
    std::map<std::string, std::map<std::string, ParticleDescription>> _descriptions;
};

} // namespace sorbel
