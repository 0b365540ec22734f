/*
 * Carries out child handling and display states for elements that lie over a container node. Child
 * operations first turn the given element into its node and do nothing, or answer false or -1,
 * when that node or the container is gone. Display states are built by name on first use and then
 * kept; playing one stops its predecessor. The emitters of all states built gather in one list,
 * which onTick drives and which keeps the element tickable after a state has stopped.
 */
#include "sorbel/display/element/ContainerElement.h"

#include "platform/core/Find.h"
#include "platform/display/Sprite.h"
#include "sorbel/core/Numbers.h"
#include "sorbel/display/element/DisplayState.h"
#include "sorbel/display/element/IParticleDisplayElement.h"
#include "sorbel/display/element/TarnelDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/layout/DisplayElementContainerDescription.h"

namespace sorbel {

namespace {

/// None for an element that isn't over a node, or no longer.
std::shared_ptr<Node> nodeOf(const IDisplayElement& element) {
    const auto* over = dynamic_cast<const NodeElement*>(&element);
    return over ? over->displayObject() : nullptr;
}

} // namespace

template <class Element>
void ContainerElement<Element>::addChildAt(const IDisplayElement& child, int index) {
    // The node is held as a shared pointer for the whole call, so it can't go away halfway.
    const auto node = nodeOf(child);
    if (node && container())
        container()->addChildAt(node, index);
}

template <class Element>
void ContainerElement<Element>::removeChild(const IDisplayElement& child) {
    const auto node = nodeOf(child);
    if (node && container())
        container()->removeChild(*node);
}

template <class Element>
void ContainerElement<Element>::removeChildAt(int index) {
    if (container())
        container()->removeChildAt(index);
}

template <class Element>
bool ContainerElement<Element>::contains(const IDisplayElement& element) const {
    const auto node = nodeOf(element);
    return node && container() && container()->contains(*node);
}

template <class Element>
void ContainerElement<Element>::setChildIndex(const IDisplayElement& child, int index) {
    const auto node = nodeOf(child);
    if (node && container())
        container()->setChildIndex(*node, index);
}

template <class Element>
int ContainerElement<Element>::getChildIndex(const IDisplayElement& child) const {
    const auto node = nodeOf(child);
    return node && container() ? container()->childIndex(*node) : -1;
}

template <class Element>
std::shared_ptr<IDisplayElement> ContainerElement<Element>::getChildElementAt(int index) const {
    return container() ? this->adapter()(container()->childAt(index).get()) : nullptr;
}

template <class Element>
void ContainerElement<Element>::setTouched(Touched touched) {
    if (!container())
        return;
    // Three cases: children switches both flags on, nobody switches both off, and anything else
    // leaves only the container itself to be hit.
    container()->setMouseChildren(touched == Touched::children);
    container()->setMouseEnabled(touched != Touched::nobody);
}

template <class Element>
void ContainerElement<Element>::flatten() {
    if (auto* sprite = dynamic_cast<Sprite*>(container()))
        sprite->flatten();
}

template <class Element>
void ContainerElement<Element>::unflatten() {
    if (auto* sprite = dynamic_cast<Sprite*>(container()))
        sprite->unflatten();
}

template <class Element>
bool ContainerElement<Element>::playDisplayState(std::string_view name, StateCallback onComplete, int times,
                                                 double playbackSpeed) {
    // The current state is stopped even when the name is unknown, so a failed call leaves nothing
    // playing.
    const auto state = displayState(name);
    stopCurrentDisplayState();
    _currentDisplayState = state;
    if (!state)
        return false;
    // Comes after stopCurrentDisplayState(), which would set it back to false for an element
    // without emitters.
    _isTickable = true;
    state->start(times, playbackSpeed, std::move(onComplete));
    return true;
}

template <class Element>
void ContainerElement<Element>::setPlaybackSpeed(double speed) {
    if (_currentDisplayState)
        _currentDisplayState->setSpeed(speed);
}

template <class Element>
std::shared_ptr<DisplayState> ContainerElement<Element>::displayState(std::string_view name) {
    if (const auto* known = findIn(_displayStates, name))
        return *known;
    const auto layout = std::dynamic_pointer_cast<const DisplayElementContainerDescription>(this->description());
    const auto described = layout ? layout->displayState(name) : nullptr;
    if (!described)
        return nullptr;
    const auto state = create<DisplayState>(*this, described);
    // Two states may use the same emitter. It's taken once, as a second entry would tick it twice
    // a frame and run its particles at double speed.
    for (const auto& emitter : state->emitters())
        if (std::ranges::none_of(_emitters, [&](const auto& known) { return known->equals(*emitter); }))
            _emitters.push_back(emitter);
    return _displayStates.emplace(name, state).first->second;
}

template <class Element>
void ContainerElement<Element>::stopCurrentDisplayState() {
    // With emitters known the element stays tickable, so that particles already in the air move
    // on. The stopped state remains the current one, and onTick goes on using its speed.
    _isTickable = !_emitters.empty();
    if (_currentDisplayState)
        _currentDisplayState->stop();
}

template <class Element>
void ContainerElement<Element>::onTick(std::uint32_t deltaMs) {
    const double speed = _currentDisplayState ? _currentDisplayState->speed() : 1;
    const Node::Scenery scenery(_currentDisplayState && _currentDisplayState->isScenery());
    // Time for particles is scaled by the state's speed: 16 ms at speed 0.5 become 8. A negative
    // speed counts as 0, since the result is unsigned.
    for (const auto& emitter : _emitters)
        emitter->onTick(toUint32(std::max(speed, 0.0) * deltaMs));
}

template <class Element>
void ContainerElement<Element>::dispose() {
    stopCurrentDisplayState();
    _currentDisplayState = nullptr;
    _displayStates.clear();
    _emitters.clear();
    // The list is emptied before the first child is disposed of, so a child that calls back into
    // this element can't disturb the loop.
    for (const auto& child : std::exchange(_childContainers, {}))
        child->dispose();
    ContainerElement::Described::dispose();
}

// The member templates are defined in this source file, so each element type used elsewhere must
// be instantiated here or it won't link.
template class ContainerElement<VitrelDisplayElement>;
template class ContainerElement<TarnelDisplayElement>;

} // namespace sorbel
