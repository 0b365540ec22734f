#pragma once

#include "platform/tween/Playable.h"
#include "sorbel/display/element/IDisplayElementContainer.h"
#include "sorbel/display/layout/DisplayStateDescription.h"

namespace sorbel {

class IParticleDisplayElement;
class VitrelDisplayElementContainer;

/// Plays one display state of a container: a short timeline that places what is in it, moves it and starts its
/// particles.
class DisplayState : public platform::Described<DisplayState, platform::Object> {
public:
    /// The container owns its states.
    DisplayState(VitrelDisplayElementContainer& container, std::shared_ptr<const DisplayStateDescription> description);

    /// Plays from the start, that many times, and then calls back. Below 0 it plays until it is stopped, and at 0 once;
    /// neither calls. The speed is that of all motion: what comes later in the state still comes at its time.
    void play(int repeatCount, double speed, IDisplayElementContainer::StateCallback onComplete);
    /// Takes what moves to where it would have ended. The particles that there are live on.
    void stop();
    double speed() const { return _speed; }

private:
    void addShowings();
    void addTweens();
    void addParticles();
    std::shared_ptr<IDisplayElement> target(const DisplayStateReference& reference);
    /// Has something happen at that time of each play.
    void addCall(double seconds, platform::Callback<void()> callback);

    void playOnce();
    void onPartEnded();

    VitrelDisplayElementContainer& _container;
    std::shared_ptr<const DisplayStateDescription> _description;
    /// What the state acts on, by name. None for a child that isn't there.
    std::map<std::string, std::shared_ptr<IDisplayElement>> _targets;
    std::vector<std::shared_ptr<IParticleDisplayElement>> _emitters;
    /// What a play starts. It lasts until all of them have ended.
    std::vector<std::shared_ptr<platform::Playable>> _parts;
    std::size_t _partsLeft = 0;

    int _playsLeft = 0;
    double _speed = 1;
    IDisplayElementContainer::StateCallback _onComplete;
    /// The container, while the state plays: whoever started that need not keep it.
    std::shared_ptr<platform::Object> _playing;
};

} // namespace sorbel
