/*
 * Reads layout libraries when they are first needed and turns the references of children into
 * symbols. symbolOf tries the link kept in the child, then makes sure through registerLibrary that
 * the library is there, looks the symbol up and keeps it in the child as a weak link. The
 * libraries own the symbols.
 */
#include "sorbel/display/layout/DisplayDescriptionRepository.h"

#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/assets/XMLAsset.h"

namespace sorbel {

void DisplayDescriptionRepository::registerLibrary(const std::string& name) {
    if (getLibrary(name))
        return;
    // The library of a pack has the pack's name.
    const auto asset = std::dynamic_pointer_cast<XMLAsset>(_assetManager->asset(name, name));
    if (!asset)
        throw Error("You need to import the package : " + name + " for : null");
    auto library = std::make_unique<const DisplayLibraryDescription>(asset->xml());
    // The key is the name in the XML, so getLibrary finds it only if that equals the name asked
    // for.
    _libraries[library->name()] = std::move(library);
}

std::shared_ptr<const DisplayElementDescription>
DisplayDescriptionRepository::symbolOf(const DisplayElementChildDescription& child) {
    if (auto known = child.symbol.lock())
        return known;
    try {
        registerLibrary(child.library);
    } catch (const std::exception& error) {
        logWarn("Could not find a library with name {}: {}", child.library, error.what());
        return nullptr;
    }
    const DisplayLibraryDescription* library = getLibrary(child.library);
    auto symbol = library ? library->element(child.reference) : nullptr;
    if (!symbol)
        logWarn("Could not find a description for reference {} in library {}", child.reference, child.library);
    child.symbol = symbol;
    return symbol;
}

} // namespace sorbel
