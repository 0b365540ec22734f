#pragma once

#include "sorbel/assets/AssetManager.h"
#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/layout/DisplayDescriptionRepository.h"

#include <functional>
#include <typeindex>

namespace sorbel {

class PixelMaskDisplayObject;

/// Builds symbols of layout libraries: a node with everything below it, as the layout has it. Nothing of it can be
/// touched until a view wants that.
class VitrelDisplayObjectBuilder : public Described<VitrelDisplayObjectBuilder, Object> {
public:
    using Node = std::shared_ptr<platform::Node>;

    VitrelDisplayObjectBuilder(std::shared_ptr<AssetManager> assetManager,
                               std::shared_ptr<DisplayDescriptionRepository> descriptions);

    /// A new element of the symbol; none, and a line in the log, when the library has no such symbol.
    std::shared_ptr<IDisplayElement> build(const AssetReference& reference);
    /// Whether there is such a symbol. Throws when its library can't be read.
    bool has(const AssetReference& reference) { return find(reference) != nullptr; }
    /// The packs besides these, which are loaded, that the symbol takes pieces from. What those take from others in
    /// turn shows when they are loaded, too. Throws when its library can't be read.
    std::vector<std::string> furtherPacksOf(const AssetReference& reference, const std::vector<std::string>& loaded);

    /// How symbols of one more kind are built.
    template <class Description>
    void addKind(std::function<Node(const Description&)> build) {
        _kinds[typeid(Description)] = [build = std::move(build)](const DisplayElementDescription& description) {
            return build(static_cast<const Description&>(description));
        };
    }

private:
    using Symbol = std::shared_ptr<const DisplayElementDescription>;

    Symbol find(const AssetReference& reference);
    Node buildSymbol(const DisplayElementDescription& symbol);
    Node buildContainer(const DisplayElementContainerDescription& container);
    Node buildImage(const ImageDisplayElementDescription& image);
    Node buildFlipbook(const FlipbookElementDescription& flipbook);
    Node buildTextField(const TextFieldDisplayElementDescription& text);
    Node buildMasked(const Symbol& symbol);
    void populate(Container& node, const DisplayElementContainerDescription& container);
    std::shared_ptr<Texture> frameTexture(const FlipbookElementDescription& flipbook,
                                          const FlipBookFrameDescription& frame, const std::string& id);
    std::string nameFor(const std::string& instanceName, const DisplayElementDescription& symbol);

    std::shared_ptr<AssetManager> _assetManager;
    std::shared_ptr<DisplayDescriptionRepository> _descriptions;
    std::unordered_map<std::type_index, std::function<Node(const DisplayElementDescription&)>> _kinds;
    /// Those that are being filled, from the outermost on.
    std::vector<const DisplayElementContainerDescription*> _openContainers;
    std::uint32_t _numUnnamed = 0;
};

} // namespace sorbel
