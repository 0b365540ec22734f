#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/element/ContainerElement.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

namespace sorbel {

/// The element over a node of the GPU display list that has children.
class VitrelDisplayElementContainer
    : public platform::Described<VitrelDisplayElementContainer, ContainerElement<VitrelDisplayElement>> {
public:
    using Described::Described;

    /// Throws for what is only a placeholder.
    void addChildAt(const IDisplayElement& child, int index) override;
    /// Puts the images of one texture together, so that they are drawn in one go. The textures keep the order in which
    /// they were first met.
    void sortChildrenByAtlas();

private:
    /// Each texture's place in the order of drawing.
    std::map<std::weak_ptr<platform::TextureRoot>, std::size_t, std::owner_less<>> _usedAtlases;
};

/// The element over a plain container.
class VitrelClippableDisplayElementContainer
    : public platform::Described<VitrelClippableDisplayElementContainer, VitrelDisplayElementContainer>,
      public virtual IClippableDisplayElementContainer {
public:
    explicit VitrelClippableDisplayElementContainer(std::shared_ptr<platform::Sprite> node)
        : Described(std::move(node)) {}

    std::optional<platform::Rect> clipRect() const override { return ask(&platform::Sprite::clipRect); }
    void setClipRect(const std::optional<platform::Rect>& clip) override { tell(&platform::Sprite::setClipRect, clip); }
};

} // namespace sorbel
