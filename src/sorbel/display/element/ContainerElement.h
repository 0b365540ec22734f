#pragma once

#include "platform/display/Container.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/NodeElement.h"

#include <map>

namespace sorbel {

class DisplayState;
class IParticleDisplayElement;

/// What the elements over containers have in common: their children and their display states. The states belong to the
/// element, not to the node: whoever is to stop one keeps the element.
template <class Element>
class ContainerElement : public Described<ContainerElement<Element>, Element>, public virtual IDisplayElementContainer {
public:
    explicit ContainerElement(std::shared_ptr<Container> node) : ContainerElement::Described(std::move(node)) {}

    /// Ignores what is over no node.
    void addChildAt(const IDisplayElement& child, int index) override;
    void removeChild(const IDisplayElement& child) override;
    void removeChildAt(int index) override;
    int numChildren() const override { return static_cast<int>(this->ask(&Container::numChildren)); }
    bool contains(const IDisplayElement& element) const override;
    void setChildIndex(const IDisplayElement& child, int index) override;
    int getChildIndex(const IDisplayElement& child) const override;
    std::shared_ptr<IDisplayElement> getChildElementAt(int index) const override;

    void setTouched(Touched touched) override;

    /// Only a plain container can be flattened; others stay as they are.
    void flatten() override;
    void unflatten() override;

    bool playDisplayState(std::string_view name, StateCallback onComplete = {}, int times = once,
                          double playbackSpeed = 1) override;
    void setPlaybackSpeed(double speed) override;
    bool setUpDisplayState(std::string_view name) override { return displayState(name) != nullptr; }
    void stopCurrentDisplayState() override;

    /// True while a display state plays, and as long as there may be particles of one.
    bool isTickable() const override { return _isTickable; }
    void setTickable(bool isTickable) override { _isTickable = isTickable; }
    void onTick(std::uint32_t deltaMs) override;

    void addChildContainer(std::shared_ptr<IDisplayElementContainer> child) override {
        _childContainers.push_back(std::move(child));
    }
    void dispose() override;

protected:
    Container* container() const { return static_cast<Container*>(this->displayObject().get()); }
    /// None when the layout has no state of that name.
    virtual std::shared_ptr<DisplayState> displayState(std::string_view name);

private:
    std::map<std::string, std::shared_ptr<DisplayState>, std::less<>> _displayStates;
    std::shared_ptr<DisplayState> _currentDisplayState;
    /// Their particles outlive the display states that emit them.
    std::vector<std::shared_ptr<IParticleDisplayElement>> _emitters;
    std::vector<std::shared_ptr<IDisplayElementContainer>> _childContainers;
    /// Asked for in every frame: here it lies with the element's contracts, through which it is asked.
    bool _isTickable = false;
};

} // namespace sorbel
