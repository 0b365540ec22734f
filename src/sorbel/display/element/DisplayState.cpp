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
    const auto show = [this](std::shared_ptr<IDisplayElement> child) {
        return bound(this, [child = std::move(child)] { child->setVisible(true); });
    };
    double lastStart = 0;
    for (const StaticDisplayStateReference& reference : _description->staticReferences) {
        const auto child = target(reference);
        if (child && reference.placement && reference.startTime > 0)
            addCall(reference.startTime, show(child));
        lastStart = std::max(lastStart, reference.startTime);
    }
    for (const TweenDisplayStateReference& reference : _description->tweenAnimationReferences) {
        const auto child = target(reference);
        if (!child || !reference.animation)
            continue;
        PlayOptions options{.delay = reference.startTime, .onComplete = bound<&DisplayState::onPartEnded>(this)};
        if (reference.startTime > 0)
            options.onStart = show(child);
        _parts.push_back(createTimeline(*reference.animation, child.get(), std::move(options)));
        ++_awaitedParts;
    }
    for (const DisplayStateReference& reference : _description->particleReferences) {
        const auto emitter = std::dynamic_pointer_cast<IParticleDisplayElement>(target(reference));
        if (!emitter)
            continue;
        _emitters.push_back(emitter);
        _container.addEmitter(emitter);
        addCall(reference.startTime, bound(this, [emitter] { emitter->start(); }));
        if (reference.duration > 0) {
            const double end = reference.startTime + reference.duration;
            addCall(end, bound(this, [emitter] { emitter->stop(); }));
            addEnd(end);
        }
        lastStart = std::max(lastStart, reference.startTime);
    }
    if (_awaitedParts == 0)
        addEnd(lastStart);
}

std::shared_ptr<IDisplayElement> DisplayState::target(const DisplayStateReference& reference) {
    const auto [known, isNew] = _targets.try_emplace(reference.target);
    if (isNew)
        known->second = _container.getChildElementByName(reference.target);
    return known->second;
}

void DisplayState::addCall(double seconds, platform::Callback<void()> callback) {
    _parts.push_back(create<Playable>(PlayOptions{.delay = seconds, .onComplete = std::move(callback)}));
}

void DisplayState::addEnd(double seconds) {
    addCall(seconds, bound<&DisplayState::onPartEnded>(this));
    ++_awaitedParts;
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
    _partsLeft = _awaitedParts;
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
