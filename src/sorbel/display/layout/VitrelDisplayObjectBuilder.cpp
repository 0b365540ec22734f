/*
 * Builds trees of display nodes from the symbols of the layout libraries. build finds the symbol
 * and hands it to buildSymbol, which picks a builder by the symbol's type; containers build their
 * children the same way, so the tree grows from the root down. Names, blueprints and placement are
 * set by whoever asked for a node, not by its builder. These calls share the counter for names and
 * the stack of containers being filled, which stops a symbol from containing itself.
 */
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/FontsManager.h"
#include "sorbel/display/element/PixelMaskDisplayObject.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"
#include "sorbel/display/element/VitrelFlipBook.h"
#include "sorbel/display/element/VitrelNineSliceImage.h"
#include "sorbel/display/element/VitrelTextElement.h"

#include <algorithm>

namespace sorbel {

namespace {

void place(Node& node, const DisplayElementChildDescription& child) {
    node.setAlpha(child.placement.alpha);
    node.setVisible(child.isVisible);
    node.setScaleX(child.placement.scaleX);
    node.setScaleY(child.placement.scaleY);
    node.setRotation(child.placement.rotation);
    node.setBlendMode(child.blendMode);
    node.setPosition(child.placement.x, child.placement.y);
}

// With a box that starts at x = -50 the pivot becomes 50, which puts the left edge of the picture
// 50 to the left of the node's position.
void putIntoBox(Node& node, const Rect& box) {
    node.setPivotX(-box.x);
    node.setPivotY(-box.y);
}

} // namespace

VitrelDisplayObjectBuilder::VitrelDisplayObjectBuilder(std::shared_ptr<AssetManager> assetManager,
                                                       std::shared_ptr<DisplayDescriptionRepository> descriptions)
    : _assetManager(std::move(assetManager)), _descriptions(std::move(descriptions)) {
    using std::bind_front;
    using Builder = VitrelDisplayObjectBuilder;
    // The builders are bound to this object, so it must not be copied or moved. Particles get no
    // builder here: unless addKind gives them one, buildSymbol throws on them.
    addKind<DisplayElementContainerDescription>(bind_front(&Builder::buildContainer, this));
    addKind<ImageDisplayElementDescription>(bind_front(&Builder::buildImage, this));
    addKind<FlipbookElementDescription>(bind_front(&Builder::buildFlipbook, this));
    addKind<TextFieldDisplayElementDescription>(bind_front(&Builder::buildTextField, this));
}

std::shared_ptr<IDisplayElement> VitrelDisplayObjectBuilder::build(const AssetReference& reference) {
    const Symbol symbol = find(reference);
    if (!symbol) {
        logError("\nAsset named = {}, in library = {} could not be created.\nPlease make sure that the layout has a "
                 "symbol with this name.",
                 reference.name, reference.library);
        return nullptr;
    }
    const Node node = buildSymbol(*symbol);
    node->setName(nameFor("", *symbol));
    node->setBlueprint(symbol);
    node->setDecoration(true);
    return adaptDisplayObject(node.get());
}

VitrelDisplayObjectBuilder::Symbol VitrelDisplayObjectBuilder::find(const AssetReference& reference) {
    _descriptions->registerLibrary(reference.library);
    if (const DisplayLibraryDescription* library = _descriptions->getLibrary(reference.library))
        return library->element(reference.name);
    // A pack that isn't loaded has made registerLibrary throw, so this is reached when the XML of
    // the library gives another name than the pack's.
    logError("\nThere was no DisplayLibraryDescription found for library name {0}.\nIn other words, the library named "
             "{0} wasn't found.",
             reference.library);
    return nullptr;
}

// Walks through the containers below the symbol and collects the packs that they need beyond the
// loaded ones. It can't look into a pack that isn't loaded: if A uses B and B uses C, a call with
// only A loaded gives B, and C appears in a call with A and B loaded.
std::vector<std::string> VitrelDisplayObjectBuilder::furtherPacksOf(const AssetReference& reference,
                                                                    const std::vector<std::string>& loaded) {
    std::vector<std::string> packs;
    std::vector<Symbol> symbols;
    const auto addOnce = [](auto& list, const auto& item) {
        if (std::ranges::find(list, item) == list.end())
            list.push_back(item);
    };
    if (const Symbol symbol = find(reference))
        symbols.push_back(symbol);
    // The list grows during the loop, so it is walked by index. addOnce lets a symbol in only
    // once, which also ends the walk when containers refer to each other.
    for (std::size_t index = 0; index < symbols.size(); ++index) {
        const auto container = std::dynamic_pointer_cast<const DisplayElementContainerDescription>(symbols[index]);
        if (!container)
            continue;
        for (const auto& child : container->children)
            if (std::ranges::find(loaded, child->library) == loaded.end())
                addOnce(packs, child->library);
            else if (const Symbol piece = _descriptions->symbolOf(*child))
                addOnce(symbols, piece);
    }
    return packs;
}

VitrelDisplayObjectBuilder::Node VitrelDisplayObjectBuilder::buildSymbol(const DisplayElementDescription& symbol) {
    if (const auto* build = findIn(_kinds, typeid(symbol)))
        return (*build)(symbol);
    throw Error("Unsupported display object type of " + symbol.name);
}

/// What has no name in the layout gets one that is not repeated.
std::string VitrelDisplayObjectBuilder::nameFor(const std::string& instanceName,
                                                const DisplayElementDescription& symbol) {
    // With the counter at 3, an unnamed child that shows "hero" is called "!NO_NAME3!_hero", and
    // the counter moves on to 4.
    return instanceName.empty() ? "!NO_NAME" + std::to_string(_numUnnamed++) + "!_" + symbol.name : instanceName;
}

VitrelDisplayObjectBuilder::Node
VitrelDisplayObjectBuilder::buildContainer(const DisplayElementContainerDescription& container) {
    const auto node = create<Sprite>();
    populate(*node, container);
    return node;
}

void VitrelDisplayObjectBuilder::populate(Container& node, const DisplayElementContainerDescription& container) {
    // Only containers that are still being filled count. The same symbol may stand twice side by
    // side, but one inside itself would be built without end.
    if (std::ranges::find(_openContainers, &container) != _openContainers.end())
        throw Error(fmt::format("The symbol {} in library {} contains itself", container.name, container.library));
    _openContainers.push_back(&container);
    // The deleter runs even for a null pointer, and also when an exception leaves the function.
    // Otherwise the container would stay on the stack, and its next build would fail as if it
    // contained itself.
    const auto close = std::shared_ptr<void>(nullptr, [this](void*) { _openContainers.pop_back(); });

    std::vector<std::pair<PixelMaskDisplayObject*, std::string>> masked;
    for (const auto& child : container.children) {
        const Symbol symbol = _descriptions->symbolOf(*child);
        if (!symbol)
            continue;
        const Node built = child->mask.empty() ? buildSymbol(*symbol) : buildMasked(symbol);
        built->setName(nameFor(child->name, *symbol));
        built->setBlueprint(child);
        place(*built, *child);
        node.addChild(built);
        // The cast holds because a child with a mask came from buildMasked.
        if (!child->mask.empty())
            masked.emplace_back(static_cast<PixelMaskDisplayObject*>(built.get()), child->mask);
    }
    // A mask may come after what it masks.
    for (const auto& [content, maskName] : masked) {
        const Node mask = node.childNamed(maskName);
        if (!mask)
            throw Error(fmt::format("There is no {} in {} to mask {} with", maskName, container.name, content->name()));
        content->setMask(mask);
    }
}

// A container's children go straight into the masked object, without a Sprite between; any other
// symbol becomes its single child. Since populate is used here too, its check for symbols inside
// themselves still works.
VitrelDisplayObjectBuilder::Node VitrelDisplayObjectBuilder::buildMasked(const Symbol& symbol) {
    const auto masked = create<PixelMaskDisplayObject>();
    if (const auto* container = dynamic_cast<const DisplayElementContainerDescription*>(symbol.get()))
        populate(*masked, *container);
    else
        masked->addChild(buildSymbol(*symbol));
    return masked;
}

VitrelDisplayObjectBuilder::Node
VitrelDisplayObjectBuilder::buildImage(const ImageDisplayElementDescription& description) {
    const auto texture = _assetManager->texture(description.texture, description.library);
    if (!texture)
        throw Error("No Texture found. Cannot create image: " + description.name);
    const Rect& box = description.box;
    if (description.nineSliceData)
        return create<VitrelNineSliceImage>(texture, Point{-box.x, -box.y}, *description.nineSliceData);
    const auto image = create<Image>(texture);
    putIntoBox(*image, box);
    return image;
}

VitrelDisplayObjectBuilder::Node
VitrelDisplayObjectBuilder::buildFlipbook(const FlipbookElementDescription& description) {
    const auto flipbook = create<VitrelFlipBook>();
    putIntoBox(*flipbook, description.box);
    for (const FlipBookSequenceDescription& sequence : description.sequences) {
        if (sequence.frames.empty())
            throw Error("There are no frames in this FlipBook!");
        std::vector<std::shared_ptr<Texture>> textures;
        // The size before the push is the index of the frame, so frames of one sequence get
        // different ids, such as "walk", "left" and "0" on three lines.
        for (const FlipBookFrameDescription& frame : sequence.frames)
            textures.push_back(frameTexture(
                description, frame, fmt::format("{}\n{}\n{}", description.name, sequence.label, textures.size())));
        const auto clip = create<FrameClip>(std::move(textures), description.fps);
        // Only frames that last longer than one step need a duration of their own: 3 steps at 30
        // fps give 0.1 seconds. The duration is a double, as whole numbers would divide to 0 here.
        for (std::size_t index = 0; index < sequence.frames.size(); ++index)
            if (const double duration = sequence.frames[index].duration; duration > 1)
                clip->setFrameDuration(index, duration / description.fps);
        flipbook->addLabelWithFrameClip(sequence.label, clip);
    }
    return flipbook;
}

/// The picture of a frame, in a texture of the flipbook's size.
std::shared_ptr<Texture> VitrelDisplayObjectBuilder::frameTexture(const FlipbookElementDescription& flipbook,
                                                                  const FlipBookFrameDescription& frame,
                                                                  const std::string& id) {
    const auto image = std::dynamic_pointer_cast<const ImageDisplayElementDescription>(_descriptions->symbolOf(frame));
    if (!image)
        throw Error("Failed to get Image: " + frame.reference + " for FlipBook: " + flipbook.name);
    // This is the flipbook's box as seen from the corner of the image. With the flipbook's box at
    // x = -50, the image's box at -20 and the frame placed at 10, the image begins at -10, so x is
    // -50 + 20 - 10 = -40: the texture starts 40 to the left of the picture.
    const Rect place{flipbook.box.x - image->box.x - frame.placement.x,
                     flipbook.box.y - image->box.y - frame.placement.y, flipbook.box.width, flipbook.box.height};
    const auto texture = _assetManager->texture(image->texture, flipbook.library, id, place);
    if (!texture)
        throw Error("Failed to get Texture: " + frame.name + " for FlipBook: " + flipbook.name);
    return texture;
}

VitrelDisplayObjectBuilder::Node
VitrelDisplayObjectBuilder::buildTextField(const TextFieldDisplayElementDescription& description) {
    if (!description.font)
        throw Error(fmt::format("The library {} lacks the font of {}", description.library, description.name));
    const FontsManager* fonts = FontsManager::current();
    const auto* font = fonts ? fonts->indirection(description.font->fontName) : nullptr;
    // A missing font description is an error, but a font without an indirection only falls back to
    // the built-in one, with no vertical offset.
    if (!font)
        logWarn("Could not find font indirection with name: {} for: {}", description.font->fontName, description.name);
    const auto field =
        create<TextField>(description.box.width, description.box.height, "",
                          font ? font->fontName : TextField::builtInFont, description.font->size, description.color);
    field->setAutoScale(true);
    field->setHAlign(description.hAlignment);
    field->setPivotY(font ? font->yOffset : 0);
    create<VitrelTextElement>(field)->setText(description.text);
    return field;
}

} // namespace sorbel
