#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/element/ContainerElement.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

namespace sorbel {

/// The element over a node of the GPU display list that has children.
class VitrelDisplayElementContainer
    : public Described<VitrelDisplayElementContainer, ContainerElement<VitrelDisplayElement>> {
public:
    using Described::Described;

    /// Throws for what is only a placeholder.
    void addChildAt(const IDisplayElement& child, int index) override;
    /// Puts the images of one texture together, so that they are drawn in one go. The textures keep the order in which
    /// they were first met.
    void sortChildrenByAtlas();

private:
    /// Each texture's place in the order of drawing.
    std::map<std::weak_ptr<TextureRoot>, std::size_t, std::owner_less<>> _usedAtlases;
};

/// The element over a plain container.
class VitrelClippableDisplayElementContainer
    : public Described<VitrelClippableDisplayElementContainer, VitrelDisplayElementContainer>,
      public virtual IClippableDisplayElementContainer {
public:
    explicit VitrelClippableDisplayElementContainer(std::shared_ptr<Sprite> node) : Described(std::move(node)) {}

    std::optional<Rect> clipRect() const override { return ask(&Sprite::clipRect); }
    void setClipRect(const std::optional<Rect>& clip) override { tell(&Sprite::setClipRect, clip); }
};

} // namespace sorbel
