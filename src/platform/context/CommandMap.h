#pragma once

#include "platform/context/Command.h"

#include <concepts>
#include <vector>

namespace platform {

/// Which command answers which event of the bus. Commands and listeners of one type run in the order of adding.
class CommandMap : public Described<CommandMap, Object> {
public:
    enum class Lasting { always, once };

    CommandMap(std::shared_ptr<Injector> injector, std::shared_ptr<Bus> bus)
        : _injector(std::move(injector)), _bus(std::move(bus)) {}

    Injector& injector() const { return *_injector; }
    Bus& bus() const { return *_bus; }

    /// Runs the command on the event that its class names.
    template <class C>
    requires requires { typename C::Heard; }
    void map(Lasting lasting = Lasting::always) {
        map<C, typename C::Heard>(lasting, [this](Event& event) {
            _injector->make<C>()->execute(static_cast<EventOf<typename C::Heard>&>(event).content);
        });
    }
    /// Runs a command that takes no event on each of these.
    template <class C, class... Heard>
    requires(sizeof...(Heard) > 0) void map(Lasting lasting = Lasting::always) {
        (map<C, Heard>(lasting, [this](Event&) { _injector->make<C>()->execute(); }), ...);
    }

    /// Runs the command on every event of that type, or on those of one event class.
    template <std::derived_from<Command> C, class E = Event>
    void map(EventType type, Lasting lasting = Lasting::always) {
        map(type, classOf<C>(), classOf<E>(), lasting);
    }
    template <class C, class E = Event>
    void unmap(EventType type) {
        unmap(type, classOf<C>(), classOf<E>());
    }
    template <class C, class E = Event>
    bool has(EventType type) const {
        return find(type, classOf<C>(), classOf<E>()) != _mappings.end();
    }

    void map(EventType type, const Class& command, const Class& eventClass, Lasting lasting);
    void map(EventType type, const Class& command, const Class& eventClass, Lasting lasting,
             EventDispatcher::Listener run);
    void unmap(EventType type, const Class& command, const Class& eventClass);

    /// Runs a command now, without an event or for one.
    template <std::derived_from<Command> C>
    void execute(const Event* event = nullptr) {
        execute(classOf<C>(), event);
    }
    void execute(const Class& command, const Event* event = nullptr);

private:
    template <class C, class Heard, class Run>
    void map(Lasting lasting, Run run) {
        map(Heard::TYPE, classOf<C>(), classOf<EventOf<Heard>>(), lasting, [run](Event& event) {
            const Dispatch dispatch;
            run(event);
        });
    }

    struct Mapping {
        EventType type;
        const Class* command;
        const Class* eventClass;
        EventDispatcher::Listener listener;
    };

    std::vector<Mapping>::const_iterator find(EventType type, const Class& command, const Class& eventClass) const;

    std::shared_ptr<Injector> _injector;
    std::shared_ptr<Bus> _bus;
    std::vector<Mapping> _mappings;
};

} // namespace platform
