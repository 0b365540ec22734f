#include "sorbel/display/element/VitrelDisplayElementContainer.h"

#include "platform/display/Image.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/display/element/DisplayState.h"
#include "sorbel/display/element/IParticleDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

namespace sorbel {

using platform::Node;
using platform::Sprite;

namespace {

/// None for an element that isn't over a node of the GPU display list, or no longer.
std::shared_ptr<Node> nodeOf(const IDisplayElement& element) {
    const auto* vitrel = dynamic_cast<const VitrelDisplayElement*>(&element);
    return vitrel ? vitrel->displayObject() : nullptr;
}

/// The pixels that a node is drawn from, when it is an image.
std::shared_ptr<platform::TextureRoot> atlasOf(const Node& node) {
    const auto* image = dynamic_cast<const platform::Image*>(&node);
    return image && image->texture() ? image->texture()->root() : nullptr;
}

} // namespace

void VitrelDisplayElementContainer::addChildAt(const IDisplayElement& child, int index) {
    const auto node = nodeOf(child);
    if (!node && !child.isDisposed())
        throw platform::Error("Only an element of the display list can be added to another", 1034, "TypeError");
    if (!node || !container())
        return;
    container()->addChildAt(node, index);
    // What a layout built lets no touch through to what comes into it later.
    if (node->isTouchable())
        setDisplayObjectParentsTouchable(*node, true);
}

void VitrelDisplayElementContainer::removeChild(const IDisplayElement& child) {
    const auto node = nodeOf(child);
    if (node && container())
        container()->removeChild(*node);
}

void VitrelDisplayElementContainer::removeChildAt(int index) {
    if (container())
        container()->removeChildAt(index);
}

bool VitrelDisplayElementContainer::contains(const IDisplayElement& element) const {
    const auto node = nodeOf(element);
    return node && container() && container()->contains(*node);
}

void VitrelDisplayElementContainer::setChildIndex(const IDisplayElement& child, int index) {
    const auto node = nodeOf(child);
    if (node && container())
        container()->setChildIndex(*node, index);
}

int VitrelDisplayElementContainer::getChildIndex(const IDisplayElement& child) const {
    const auto node = nodeOf(child);
    return node && container() ? container()->childIndex(*node) : -1;
}

std::shared_ptr<IDisplayElement> VitrelDisplayElementContainer::getChildElementAt(int index) const {
    return container() ? adaptDisplayObject(container()->childAt(index).get()) : nullptr;
}

void VitrelDisplayElementContainer::sortChildrenByAtlas() {
    if (!container())
        return;
    for (const auto& child : container()->children())
        if (const auto atlas = atlasOf(*child))
            _usedAtlases.emplace(atlas, _usedAtlases.size());

    container()->sortChildren([this](const Node& a, const Node& b) {
        const auto atlasOfA = atlasOf(a);
        const auto atlasOfB = atlasOf(b);
        return atlasOfA && atlasOfB && _usedAtlases.at(atlasOfA) < _usedAtlases.at(atlasOfB);
    });
}

void VitrelDisplayElementContainer::flatten() {
    if (auto* sprite = dynamic_cast<Sprite*>(container()))
        sprite->flatten();
}

void VitrelDisplayElementContainer::unflatten() {
    if (auto* sprite = dynamic_cast<Sprite*>(container()))
        sprite->unflatten();
}

bool VitrelDisplayElementContainer::playDisplayState(std::string_view name, StateCallback onComplete, int repeatCount,
                                                     double playbackSpeed) {
    const auto state = displayState(name);
    stopCurrentDisplayState();
    _currentDisplayState = state;
    if (!state)
        return false;
    _isTickable = true;
    state->start(repeatCount, playbackSpeed, std::move(onComplete));
    return true;
}

std::shared_ptr<DisplayState> VitrelDisplayElementContainer::displayState(std::string_view name) {
    if (const auto known = _displayStates.find(name); known != _displayStates.end())
        return known->second;
    const auto layout = std::dynamic_pointer_cast<const DisplayElementContainerDescription>(description());
    const auto described = layout ? layout->displayState(name) : nullptr;
    if (!described)
        return nullptr;
    return _displayStates.emplace(name, platform::create<DisplayState>(*this, described)).first->second;
}

void VitrelDisplayElementContainer::stopCurrentDisplayState() {
    _isTickable = !_emitters.empty();
    if (_currentDisplayState)
        _currentDisplayState->stop();
}

void VitrelDisplayElementContainer::onTick(std::uint32_t deltaMs) {
    const double speed = _currentDisplayState ? _currentDisplayState->speed() : 1;
    for (const auto& emitter : _emitters)
        emitter->onTick(toUint32(std::max(speed, 0.0) * deltaMs));
}

void VitrelDisplayElementContainer::addEmitter(std::shared_ptr<IParticleDisplayElement> emitter) {
    if (std::ranges::none_of(_emitters, [&](const auto& known) { return known->equals(*emitter); }))
        _emitters.push_back(std::move(emitter));
}

void VitrelDisplayElementContainer::dispose() {
    stopCurrentDisplayState();
    _currentDisplayState = nullptr;
    _displayStates.clear();
    _emitters.clear();
    for (const auto& child : std::exchange(_childContainers, {}))
        child->dispose();
    Described::dispose();
}

} // namespace sorbel
