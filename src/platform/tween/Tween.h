#pragma once

#include "platform/tween/Ease.h"
#include "platform/tween/Playable.h"

#include <string_view>
#include <vector>

namespace platform {

/// Whose properties a tween moves. An object given by its shared pointer is kept as long as the tween; the tween of one
/// given by a plain pointer, such as `this`, ends with it.
class TweenTarget {
public:
    template <class T>
    TweenTarget(T* object) : _object(dynamic_cast<Object*>(object)) {
        if (_object)
            _life = _object->life();
    }
    template <class T>
    TweenTarget(std::shared_ptr<T> object) : TweenTarget(object.get()) {
        _kept = std::move(object);
    }

    /// None once the object is gone.
    Object* get() const { return _life && *_life ? _object : nullptr; }

private:
    friend class Tween;

    Object* _object;
    std::shared_ptr<const bool> _life;
    std::shared_ptr<void> _kept;
};

/// Where a tween takes a property: to a value, or along a curve that the values before the last one pull at.
struct TweenValue {
    TweenValue(std::string_view property, double end) : property(property), path{end} {}
    TweenValue(std::string_view property, std::vector<double> path) : property(property), path(std::move(path)) {}

    std::string_view property;
    std::vector<double> path;
};

struct TweenOptions {
    Ease ease = ease::quadOut;
    double delay = 0;
    Callback<void()> onComplete = {};
};

/// Moves properties of an object, which its class describes by name, from the values that they have when it starts.
///
///     Tween::to(this, 0.2, {{"alpha", 0}}, {.onComplete = bound<&Caption::hide>(this)});
class Tween : public Described<Tween, Playable> {
public:
    /// A tween for a timeline. Throws when the target has no such property to write.
    Tween(TweenTarget target, double seconds, std::vector<TweenValue> values, TweenOptions options = {});
    ~Tween() override;

    /// Plays by itself, and takes the place of what else plays by itself on that target. One that takes no time ends
    /// inside the call.
    static std::shared_ptr<Tween> to(TweenTarget target, double seconds, std::vector<TweenValue> values,
                                     TweenOptions options = {});

    /// Stops all tweens of the object where they are. Nothing is called.
    static void killAllOf(const Object& target);
    /// Takes all tweens of the object to their ends, in the order of their making: also those that have yet to start,
    /// and those of timelines that no longer play. One that has ended already is left alone.
    static void completeAllOf(const Object& target);

protected:
    double duration() const override { return _duration; }
    void begin() override;
    void show(double time) override;

private:
    struct Track {
        const Property* property;
        double start;
        std::vector<double> path;
    };

    void killOthers();
    /// Those of the object, in the order of their making.
    static std::vector<Tween*> unendedOf(const Object& target);

    TweenTarget _target;
    double _duration;
    Ease _ease;
    std::vector<Track> _tracks;
};

} // namespace platform
