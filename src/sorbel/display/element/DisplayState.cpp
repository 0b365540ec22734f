/*
 * Turns the description of a display state into a timeline and plays it a number of times. The
 * constructor looks up the children by name and inserts showings, motions and emissions at their
 * start times. start() sets the speed and begins a round; playOnce() puts the static children in
 * place and restarts the timeline; onPlayed() begins the next round or stops and reports the end.
 * Node and element are held weakly, so a state keeps neither alive.
 */
#include "sorbel/display/element/DisplayState.h"

#include "sorbel/display/animation/TweenAnimation.h"
#include "sorbel/display/element/IParticleDisplayElement.h"

namespace sorbel {

DisplayState::DisplayState(NodeElement& container, std::shared_ptr<const DisplayStateDescription> description)
    : _description(std::move(description)), _node(container.displayObject()), _element(container.weak_from_this()),
      _adapter(container.adapter()) {
    onComplete = bound<&DisplayState::onPlayed>(this);
    for (const StaticDisplayStateReference& reference : _description->staticReferences) {
        const auto child = target(container, reference);
        if (child && reference.placement)
            addShowing(child, reference.startTime);
    }
    for (const TweenDisplayStateReference& reference : _description->tweenAnimationReferences)
        if (const auto child = target(container, reference); child && reference.animation) {
            addShowing(child, reference.startTime);
            // Also kept in _motions, where setSpeed() reaches them.
            _motions.push_back(createTimeline(*reference.animation, child.get(), {}));
            insert(_motions.back(), reference.startTime);
        }
    for (const DisplayStateReference& reference : _description->particleReferences)
        if (auto emitter = std::dynamic_pointer_cast<IParticleDisplayElement>(target(container, reference)))
            addEmission(std::move(emitter), reference);
}

std::shared_ptr<IDisplayElement> DisplayState::target(const NodeElement& container,
                                                      const DisplayStateReference& reference) {
    // Each name is looked up once, and a missing child is remembered as null. playOnce() relies on
    // an entry for every static reference.
    const auto [known, isNew] = _targets.try_emplace(reference.target);
    if (isNew)
        known->second = container.getChildElementByName(reference.target);
    return known->second;
}

void DisplayState::addCall(double seconds, Callback<void()> callback) {
    // A playable with nothing but a completion serves as a call at that point of the timeline.
    insert(create<Playable>(PlayOptions{.onComplete = std::move(callback)}), seconds);
}

/// What is there from the start is shown or hidden by its placement.
void DisplayState::addShowing(const std::shared_ptr<IDisplayElement>& child, double seconds) {
    if (seconds > 0)
        addCall(seconds, [child] { child->setVisible(true); });
}

void DisplayState::addEmission(std::shared_ptr<IParticleDisplayElement> emitter,
                               const DisplayStateReference& reference) {
    addCall(reference.startTime, [emitter] { emitter->start(); });
    // Without a duration the timeline never stops the emitter; that is left to stop().
    if (reference.duration > 0)
        addCall(reference.startTime + reference.duration, [emitter] { emitter->stop(); });
    _emitters.push_back(std::move(emitter));
}

void DisplayState::start(int times, double speed, IDisplayElementContainer::StateCallback onEnd) {
    _timesLeft = times;
    _onEnd = std::move(onEnd);
    setSpeed(speed);
    playOnce();
}

void DisplayState::setSpeed(double speed) {
    _speed = speed;
    for (const auto& motion : _motions)
        motion->setTimeScale(speed);
}

void DisplayState::show(double time) {
    const Node::Scenery scenery(isScenery());
    Described::show(time);
}

void DisplayState::playOnce() {
    const Node::Scenery scenery(isScenery());
    for (const StaticDisplayStateReference& reference : _description->staticReferences) {
        const auto& child = _targets.at(reference.target);
        if (!child)
            continue;
        // Done before every restart, so that each round begins from the same placement, whatever
        // the motions left behind. Visibility is set even without a placement.
        child->setVisible(reference.isVisible);
        if (!reference.placement)
            continue;
        child->setX(reference.placement->x);
        child->setY(reference.placement->y);
        child->setScaleX(reference.placement->scaleX);
        child->setScaleY(reference.placement->scaleY);
        child->setRotation(reference.placement->rotation);
        child->setAlpha(reference.placement->alpha);
    }
    restart();
}

void DisplayState::onPlayed() {
    const auto node = _node.lock();
    // When the node is gone, the state ends without calling back.
    if (!node || node->isDisposed())
        return;
    // With 3 times, the count goes to 2 and 1, each giving another round, and then to 0: three
    // rounds in all. An endless state isn't counted.
    if (isEndless() || --_timesLeft > 0) {
        playOnce();
        return;
    }
    // Copied because stop() clears it. The call comes last, so a state started from the callback
    // isn't stopped again here.
    const auto callback = _onEnd;
    stop();
    auto element = _element.lock();
    // The element may be gone while its node lives on; the adapter then supplies one for the
    // callback.
    if (!element)
        element = _adapter(node.get());
    callback(dynamic_cast<IDisplayElementContainer&>(*element));
}

void DisplayState::stop() {
    // Ends the timeline, then the tweens that run on the targets, then the emitters. The callback
    // is dropped uncalled, so a state stopped early doesn't report an end.
    kill();
    for (const auto& [name, child] : _targets)
        if (const auto* object = dynamic_cast<const Object*>(child.get()))
            Tween::completeAllOf(*object);
    for (const auto& emitter : _emitters)
        emitter->stop();
    _onEnd = nullptr;
}

} // namespace sorbel
