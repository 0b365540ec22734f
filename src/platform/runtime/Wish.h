#pragma once

#include "platform/runtime/Alarm.h"

namespace platform {

/// Something that is wanted from outside, such as prices, a loudspeaker or a file that can't be read now. It is asked
/// for until it comes: later and later, not while the game is in the background, and at once when it comes back.
/// Whoever wants it holds it:
///
///     const std::shared_ptr<Wish> _prices = create<Wish>(bound<&Store::askForPrices>(this));
class Wish : public Described<Wish, Object> {
public:
    /// `ask` asks once, and then calls granted() or refused(), at once or later. When it throws because the system
    /// refuses it a file, that is a refusal, too.
    explicit Wish(Callback<void()> ask, double firstPauseMs = 5000)
        : _ask(std::move(ask)), _firstPauseMs(firstPauseMs), _pauseMs(firstPauseMs) {}

    /// Asks now, also for what has been granted before, unless an answer is still to come. One that doesn't come within
    /// 90 seconds counts as a refusal.
    void begin();
    /// Asks after a pause: it hasn't come, though it was asked for, be it in another way.
    void beginLater();
    /// Asks now, whatever was asked before.
    void beginAnew();
    void granted() { end(); }
    void refused();
    /// Nobody wants it any more. An answer that is still to come changes nothing.
    void end();

    /// Whether it was begun and hasn't come yet.
    bool isOpen() const { return _state != State::idle; }

    /// It hasn't come for ten seconds. Told once each time that it is begun, for whoever can't go on without it.
    Signal<> delayed;

protected:
    void onCreated() override;

private:
    enum class State { idle, asked, refused };

    void start();
    void ask();
    void tellIfDelayed();
    void goOnAfter(double ms);
    void goOn();
    void onActivated();
    void onDeactivated();

    Callback<void()> _ask;
    double _firstPauseMs;
    double _pauseMs;
    /// Since when it has been asked for; none when that is long enough ago to be told.
    std::optional<double> _begunAt;
    State _state = State::idle;
    /// Until an answer is missed, or until it asks again.
    Alarm _next;
};

} // namespace platform
