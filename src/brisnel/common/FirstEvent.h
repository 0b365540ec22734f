#pragma once

#include "platform/context/Bus.h"
#include "platform/context/Injector.h"

#include <functional>

namespace brisnel {

/// Waits for the first of several events of the bus, each of which leads on in another way.
class FirstEvent {
public:
    struct Way {
        EventType event;
        std::function<void()> next;
    };

    /// Ends an earlier wait.
    void wait(std::initializer_list<Way> ways) {
        _wait = create<Wait>();
        for (const Way& way : ways)
            _bus->addEventListener(way.event, bound(_wait.get(), [this, next = way.next] {
                                       stop();
                                       next();
                                   }));
    }
    void stop() { _wait = nullptr; }

private:
    /// The listeners live as long as it does.
    class Wait : public Described<Wait, Object> {};

    std::shared_ptr<Wait> _wait;
    Shared<Bus> _bus;
};

} // namespace brisnel
