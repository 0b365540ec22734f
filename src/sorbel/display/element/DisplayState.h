#pragma once

#include "platform/tween/Timeline.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/element/NodeElement.h"
#include "sorbel/display/layout/DisplayStateDescription.h"

namespace sorbel {

class IParticleDisplayElement;

/// One display state of a container: a short timeline that places what is in it, moves it and starts its particles.
/// While it plays, it needs neither its container's element nor any other owner.
class DisplayState : public Described<DisplayState, Timeline> {
public:
    DisplayState(NodeElement& container, std::shared_ptr<const DisplayStateDescription> description);

    /// Plays from the start, that many times, and then calls back. An endless one doesn't call. The speed is that of
    /// all motion: what comes later in the state still comes at its time.
    void start(int times, double speed, IDisplayElementContainer::StateCallback onEnd);
    /// Takes what moves to where it would have ended. The particles that there are live on.
    void stop();
    double speed() const { return _speed; }
    /// Holds from now on.
    void setSpeed(double speed);
    /// Whether it moves by itself without an end, and nobody looks at it.
    bool isScenery() const { return isEndless() && !_description->isWatched; }
    /// What emits particles in this state. Whoever has the state moves them, and they outlive it.
    const std::vector<std::shared_ptr<IParticleDisplayElement>>& emitters() const { return _emitters; }

protected:
    void show(double time) override;

private:
    bool isEndless() const { return _timesLeft == endless; }
    std::shared_ptr<IDisplayElement> target(const NodeElement& container, const DisplayStateReference& reference);
    /// Has something happen at that time of each play.
    void addCall(double seconds, Callback<void()> callback);
    void addShowing(const std::shared_ptr<IDisplayElement>& child, double seconds);
    void addEmission(std::shared_ptr<IParticleDisplayElement> emitter, const DisplayStateReference& reference);

    void playOnce();
    void onPlayed();

    std::shared_ptr<const DisplayStateDescription> _description;
    std::weak_ptr<Node> _node;
    /// The one that was asked to play, if somebody keeps it.
    std::weak_ptr<Object> _element;
    NodeElement::Adapter _adapter;
    /// What the state acts on, by name. None for a child that isn't there.
    std::map<std::string, std::shared_ptr<IDisplayElement>> _targets;
    std::vector<std::shared_ptr<Timeline>> _motions;
    std::vector<std::shared_ptr<IParticleDisplayElement>> _emitters;

    int _timesLeft = 0;
    double _speed = 1;
    IDisplayElementContainer::StateCallback _onEnd;
};

} // namespace sorbel
