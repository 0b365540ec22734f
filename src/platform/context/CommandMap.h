#pragma once

#include "platform/context/Command.h"

#include <concepts>

namespace platform {

/// Which command answers which event of the bus. Commands and listeners of one event run in the order of adding.
class CommandMap : public Described<CommandMap, Object> {
public:
    enum class Lasting { always, once };

    CommandMap(std::shared_ptr<Injector> injector, std::shared_ptr<Bus> bus)
        : _injector(std::move(injector)), _bus(std::move(bus)) {}

    Injector& injector() const { return *_injector; }
    Bus& bus() const { return *_bus; }

    /// Runs the command on the event that its class names or, when it takes none, on each of these. Mapping a second
    /// time changes nothing.
    template <class C, class... Events>
    void map(Lasting lasting = Lasting::always) {
        constexpr bool namesItsEvent = requires { typename C::Heard; };
        static_assert(namesItsEvent == (sizeof...(Events) == 0), "Either the command or the caller names the event");
        if constexpr (namesItsEvent)
            listen<C, typename C::Heard>(lasting);
        else
            (listen<C, Events>(lasting), ...);
    }
    /// Runs commands now, one after the other.
    template <std::derived_from<Command>... C>
    void execute() {
        (executeOne<C>(), ...);
    }

private:
    template <class C>
    void executeOne() {
        const Dispatch dispatch;
        _injector->make<C>()->execute();
    }
    template <class C, class Event>
    void listen(Lasting lasting) {
        if (lasting == Lasting::once)
            _bus->once<Event>(bound<&CommandMap::run<C, Event>>(this));
        else
            _bus->on<Event>(bound<&CommandMap::run<C, Event>>(this));
    }
    template <class C, class Event>
    void run(const Event& event) {
        const Dispatch dispatch;
        const std::shared_ptr<C> command = _injector->make<C>();
        if constexpr (requires { typename C::Heard; })
            command->execute(event);
        else
            command->execute();
    }

    std::shared_ptr<Injector> _injector;
    std::shared_ptr<Bus> _bus;
};

} // namespace platform
