#pragma once

#include "platform/display/Sprite.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/VitrelDisplayElement.h"

#include <map>

namespace sorbel {

class DisplayState;
class IParticleDisplayElement;

/// The element over a node that has children. Its display states belong to the element, not to the node: whoever is to
/// stop one keeps the element.
class VitrelDisplayElementContainer : public platform::Described<VitrelDisplayElementContainer, VitrelDisplayElement>,
                                      public virtual IDisplayElementContainer {
public:
    explicit VitrelDisplayElementContainer(std::shared_ptr<platform::Container> node) : Described(std::move(node)) {}

    /// The child must be an element of the GPU display list too.
    void addChildAt(const IDisplayElement& child, int index) override;
    void removeChild(const IDisplayElement& child) override;
    void removeChildAt(int index) override;
    int numChildren() const override { return static_cast<int>(ask(&platform::Container::numChildren)); }
    bool contains(const IDisplayElement& element) const override;
    void setChildIndex(const IDisplayElement& child, int index) override;
    int getChildIndex(const IDisplayElement& child) const override;
    std::shared_ptr<IDisplayElement> getChildElementAt(int index) const override;
    /// Puts the images of one texture together, so that they are drawn in one go. The textures keep the order in which
    /// they were first met.
    void sortChildrenByAtlas();

    /// Only a plain container can be flattened; others stay as they are.
    void flatten() override;
    void unflatten() override;

    bool playDisplayState(std::string_view name, StateCallback onComplete = {}, int repeatCount = 1,
                          double playbackSpeed = 1) override;
    bool setUpDisplayState(std::string_view name) override { return displayState(name) != nullptr; }
    void stopCurrentDisplayState() override;

    /// True while a display state plays, and as long as there may be particles of one.
    bool isTickable() const override { return _isTickable; }
    void setTickable(bool isTickable) override { _isTickable = isTickable; }
    void onTick(std::uint32_t deltaMs) override;
    /// Has the container move the particles of an emitter below it. They outlive the display state that emits them.
    void addEmitter(std::shared_ptr<IParticleDisplayElement> emitter);

    void addChildContainer(std::shared_ptr<IDisplayElementContainer> child) override {
        _childContainers.push_back(std::move(child));
    }
    void dispose() override;

protected:
    platform::Container* container() const { return static_cast<platform::Container*>(displayObject().get()); }

private:
    std::shared_ptr<DisplayState> displayState(std::string_view name);

    std::map<std::string, std::shared_ptr<DisplayState>, std::less<>> _displayStates;
    std::shared_ptr<DisplayState> _currentDisplayState;
    std::vector<std::shared_ptr<IParticleDisplayElement>> _emitters;
    std::vector<std::shared_ptr<IDisplayElementContainer>> _childContainers;
    /// Each texture's place in the order of drawing.
    std::map<std::weak_ptr<platform::TextureRoot>, std::size_t, std::owner_less<>> _usedAtlases;
    /// Asked for in every frame: here it lies with the element's contracts, through which it is asked.
    bool _isTickable = false;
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
