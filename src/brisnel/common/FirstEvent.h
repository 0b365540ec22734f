#pragma once

#include "platform/context/Bus.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Timer.h"
#include "sorbel/game/GameEvents.h"

#include <functional>

namespace brisnel {

/// Waits for the first of several events of the bus, each of which leads on in another way. Nobody waits for ever: when
/// none of them has come within the limit, that leads on, too.
///
///     _outcome.wait({{GiftSent::TYPE, [this] { thank(); }}, {GiftRefused::TYPE, [this] { regret(); }}}, 10'000,
///                   [this] { regret(); });
///
/// Where a person may still be typing, the limit brings a way to cancel, and the wait begins anew.
class FirstEvent {
public:
    struct Way {
        EventType event;
        std::function<void()> next;
    };

    /// Ends an earlier wait.
    void wait(const std::vector<Way>& ways, double limitMs, std::function<void()> whenOver) {
        waitForPlayer(ways);
        _wait->limit = create<Timer>(limitMs, 1);
        Timer& limit = *_wait->limit;
        limit.fired.add(leadOn(std::move(whenOver)));
        limit.start();
        // The answer may be given in another application, and is heard when the player is back.
        _bus->on<GamePaused>(bound<&Timer::stop>(&limit));
        _bus->on<GameResumed>(bound<&Timer::start>(&limit));
    }
    /// The same for as long as the player takes, who has a button to end it.
    void waitForPlayer(const std::vector<Way>& ways) {
        _wait = create<Wait>();
        for (const Way& way : ways)
            _bus->addEventListener(way.event, leadOn(way.next));
    }
    void stop() { _wait = nullptr; }

private:
    /// The listeners live as long as it does.
    struct Wait : Described<Wait, Object> {
        std::shared_ptr<Timer> limit;
    };

    Callback<void()> leadOn(std::function<void()> next) {
        return bound(_wait.get(), [this, next = std::move(next)] {
            stop();
            next();
        });
    }

    std::shared_ptr<Wait> _wait;
    Shared<Bus> _bus;
};

} // namespace brisnel
