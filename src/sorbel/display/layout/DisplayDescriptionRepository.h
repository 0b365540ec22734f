#pragma once

#include "platform/core/Find.h"
#include "sorbel/assets/IAssetManager.h"
#include "sorbel/display/layout/DisplayLibraryDescription.h"

namespace sorbel {

/// Knows the layout libraries of all packs. Each is read when it is first asked for, and stays.
class DisplayDescriptionRepository : public Described<DisplayDescriptionRepository, Object> {
public:
    explicit DisplayDescriptionRepository(std::shared_ptr<IAssetManager> assetManager)
        : _assetManager(std::move(assetManager)) {}

    /// Reads the library of a loaded pack, unless it is known. Throws when that isn't possible.
    void registerLibrary(const std::string& name);
    /// None when the library was not read yet.
    const DisplayLibraryDescription* getLibrary(const std::string& name) const {
        return valueIn(_libraries, name).get();
    }
    /// The symbol that a container places, or a flipbook shows. It may be another pack's, if that is loaded. None, and
    /// a line in the log, when it isn't there.
    std::shared_ptr<const DisplayElementDescription> symbolOf(const DisplayElementChildDescription& child);

private:
    std::shared_ptr<IAssetManager> _assetManager;
    std::unordered_map<std::string, std::shared_ptr<const DisplayLibraryDescription>> _libraries;
};

} // namespace sorbel
