#pragma once

#include "platform/core/Class.h"

namespace sorbel {

/// Names a symbol of a layout library, such as the icon that a view shows, and the packs that must be loaded for it.
class AssetReference : public Described<AssetReference, Object> {
public:
    /// The library's own pack is always loaded, and those that the symbol takes pieces from. Further ones, for what is
    /// to be put into it, are separated by commas.
    AssetReference(std::string library, std::string name, std::string packs = {})
        : library(std::move(library)), name(std::move(name)), packs(std::move(packs)) {}

    /// Whether both name the same symbol.
    bool equals(const AssetReference& other) const { return library == other.library && name == other.name; }

    const std::string library;
    const std::string name;
    const std::string packs;
};

} // namespace sorbel
