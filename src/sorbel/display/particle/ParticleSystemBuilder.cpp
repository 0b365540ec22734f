/*
 * Makes a ParticleSystem from an emitter of a layout. It looks up the particle file, parsed at
 * most once for each name and library, then gathers the textures and leaves out those not found.
 */
#include "sorbel/display/particle/ParticleSystemBuilder.h"

#include "platform/core/Find.h"
#include "sorbel/assets/AssetError.h"
#include "sorbel/assets/XMLAsset.h"

namespace sorbel {

std::shared_ptr<ParticleSystem> ParticleSystemBuilder::build(const ParticleDisplayElementDescription& emitter) {
    const ParticleDescription& description = getParticleDescription(emitter.particleDescriptor, emitter.library);
    std::vector<std::shared_ptr<Texture>> textures;
    for (const std::string& name : emitter.textures)
        if (auto texture = _assetManager->texture(name, emitter.library))
            textures.push_back(std::move(texture));
    if (textures.empty())
        throw Error("No Texture found. Cannot create image: " + emitter.name);
    return create<ParticleSystem>(description, std::move(textures));
}

const ParticleDescription& ParticleSystemBuilder::getParticleDescription(const std::string& name,
                                                                         const std::string& library) {
    auto& known = _descriptions[name];
    // A std::map doesn't move its entries, so references handed out stay valid while others are
    // added.
    if (const auto* description = findIn(known, library))
        return *description;
    try {
        const auto file = std::dynamic_pointer_cast<XMLAsset>(_assetManager->asset(name, library));
        if (!file)
            throw Error("You need to import the package : " + name);
        // If parsing throws, nothing is stored.
        return known.emplace(library, file->xml()).first->second;
    } catch (const AssetError&) {
        // Libraries may share a file that only one of them has.
        if (known.empty())
            throw;
        // This is the first library by name, and it isn't stored for the asking one, so a later
        // call tries that library's own file again.
        return known.begin()->second;
    }
}

} // namespace sorbel
