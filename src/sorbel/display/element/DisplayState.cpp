#include "sorbel/display/element/DisplayState.h"

#include "sorbel/display/animation/TweenAnimation.h"
#include "sorbel/display/element/IParticleDisplayElement.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"

namespace sorbel {

using platform::bound;
using platform::create;
using platform::Playable;
using platform::PlayOptions;

DisplayState::DisplayState(VitrelDisplayElementContainer& container,
                           std::shared_ptr<const DisplayStateDescription> description)
    : _container(container), _description(std::move(description)) {
    addShowings();
    addTweens();
    addParticles();
    // Without any part, a play would have no end.
    if (_parts.empty())
        addCall(0, {});
}

void DisplayState::addShowings() {
    for (const StaticDisplayStateReference& reference : _description->staticReferences) {
        const auto child = target(reference);
        if (child && reference.placement && reference.startTime > 0)
            addCall(reference.startTime, [child] { child->setVisible(true); });
    }
}

void DisplayState::addTweens() {
    for (const TweenDisplayStateReference& reference : _description->tweenAnimationReferences) {
        const auto child = target(reference);
        if (!child || !reference.animation)
            continue;
        if (reference.startTime > 0)
            addCall(reference.startTime, [child] { child->setVisible(true); });
        _parts.push_back(
            createTimeline(*reference.animation, child.get(),
                           {.delay = reference.startTime, .onComplete = bound<&DisplayState::onPartEnded>(this)}));
    }
}

void DisplayState::addParticles() {
    for (const DisplayStateReference& reference : _description->particleReferences) {
        const auto emitter = std::dynamic_pointer_cast<IParticleDisplayElement>(target(reference));
        if (!emitter)
            continue;
        _emitters.push_back(emitter);
        _container.addEmitter(emitter);
        addCall(reference.startTime, [emitter] { emitter->start(); });
        if (reference.duration > 0)
            addCall(reference.startTime + reference.duration, [emitter] { emitter->stop(); });
    }
}

std::shared_ptr<IDisplayElement> DisplayState::target(const DisplayStateReference& reference) {
    const auto [known, isNew] = _targets.try_emplace(reference.target);
    if (isNew)
        known->second = _container.getChildElementByName(reference.target);
    return known->second;
}

void DisplayState::addCall(double seconds, platform::Callback<void()> callback) {
    const auto onTime = [this, callback = std::move(callback)] {
        callback();
        onPartEnded();
    };
    _parts.push_back(create<Playable>(PlayOptions{.delay = seconds, .onComplete = bound(this, onTime)}));
}

void DisplayState::play(int repeatCount, double speed, IDisplayElementContainer::StateCallback onComplete) {
    _playsLeft = repeatCount;
    _speed = speed;
    _onComplete = std::move(onComplete);
    _playing = _container.shared_from_this();
    for (const auto& part : _parts)
        part->setTimeScale(speed);
    playOnce();
}

void DisplayState::playOnce() {
    _partsLeft = _parts.size();
    for (const StaticDisplayStateReference& reference : _description->staticReferences) {
        const auto& child = _targets.at(reference.target);
        if (!child)
            continue;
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
    for (const auto& part : _parts)
        part->restart();
}

void DisplayState::onPartEnded() {
    if (--_partsLeft > 0)
        return;
    if (_playsLeft == 0 || _container.isDisposed()) {
        _playing = nullptr;
    } else if (_playsLeft > 0 && --_playsLeft == 0) {
        const auto callback = _onComplete;
        stop();
        callback(_container);
    } else {
        playOnce();
    }
}

void DisplayState::stop() {
    for (const auto& part : _parts)
        part->kill();
    for (const auto& [name, child] : _targets)
        if (const auto* object = dynamic_cast<const platform::Object*>(child.get()))
            platform::Tween::completeAllOf(*object);
    for (const auto& emitter : _emitters)
        emitter->stop();
    _onComplete = nullptr;
    _playing = nullptr;
}

} // namespace sorbel
