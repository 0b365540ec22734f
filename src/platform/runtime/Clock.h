#pragma once

namespace platform {

/// The two times that the game reads: the device's date, and the time since the start. Both in milliseconds.
class Clock {
public:
    virtual ~Clock() = default;

    /// Since the epoch, as the device has it set.
    virtual double wallTime() const = 0;
    /// Since the start of the process. It never goes back, is above 0, and goes on while the device sleeps.
    virtual double sinceStart() const = 0;

    /// The clock that everything reads: the real one, unless another stands in for it.
    static const Clock& current();

    /// Makes a clock the current one for as long as it stands.
    class Replacement {
    public:
        explicit Replacement(const Clock& clock);
        ~Replacement();
        Replacement(const Replacement&) = delete;
        Replacement& operator=(const Replacement&) = delete;

    private:
        const Clock* _former;
    };
};

/// A clock that stands still until it is told to go on.
class SteppedClock : public Clock {
public:
    static constexpr double defaultWallTime = 1'700'000'000'000;

    explicit SteppedClock(double wallTime = defaultWallTime) : _wallTime(wallTime) {}

    double wallTime() const override { return _wallTime; }
    double sinceStart() const override { return _sinceStart; }

    void advance(double ms) {
        _wallTime += ms;
        _sinceStart += ms;
    }

private:
    double _wallTime;
    double _sinceStart = 1;
};

} // namespace platform
