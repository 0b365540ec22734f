/*
 * Runs commands in answer to events of the bus. Each mapping keeps its listener under the event
 * type, command class and event class, so that unmap() can hand the bus the same one again. Unless
 * the caller gives its own function, the listener has the injector make the command and executes
 * it.
 */
#include "platform/context/CommandMap.h"

#include <algorithm>

namespace platform {

void BasicCommand::describe(Description<BasicCommand>& command) {
    command.inject<&BasicCommand::_commandMap>();
}

Injector& BasicCommand::injector() const {
    return _commandMap->injector();
}

Bus& BasicCommand::bus() const {
    return _commandMap->bus();
}

void CommandMap::map(EventType type, const Class& command, const Class& eventClass, Lasting lasting) {
    map(type, command, eventClass, lasting, [this, &command](Event& event) { execute(command, &event); });
}

void CommandMap::map(EventType type, const Class& command, const Class& eventClass, Lasting lasting,
                     EventDispatcher::Listener run) {
    // The first mapping of these three stays as it is, even when the second asks for another
    // lasting.
    if (find(type, command, eventClass) != _mappings.end())
        return;
    EventDispatcher::Listener listener =
        bound(this, [=, this, &command, &eventClass, run = std::move(run)](Event& event) {
            // An event of another class returns before the unmapping, so it doesn't use up a
            // mapping made for once.
            if (&eventClass != &classOf<Event>() && !eventClass.isInstance(event))
                return;
            // Unmapped before it runs, a command that dispatches the same event again is not
            // started a second time.
            if (lasting == Lasting::once)
                unmap(type, command, eventClass);
            run(event);
        });
    _bus->addEventListener(type, listener);
    _mappings.push_back({type, &command, &eventClass, std::move(listener)});
}

void CommandMap::unmap(EventType type, const Class& command, const Class& eventClass) {
    const auto mapping = find(type, command, eventClass);
    if (mapping == _mappings.end())
        return;
    // This comes before erase(), which ends the mapping that holds the listener.
    _bus->removeEventListener(type, mapping->listener);
    _mappings.erase(mapping);
}

void CommandMap::execute(const Class& command, const Event* event) {
    const Dispatch dispatch;
    std::static_pointer_cast<Command>(_injector->make(command, event))->execute();
}

std::vector<CommandMap::Mapping>::const_iterator CommandMap::find(EventType type, const Class& command,
                                                                  const Class& eventClass) const {
    return std::find_if(_mappings.begin(), _mappings.end(), [&](const Mapping& mapping) {
        return mapping.type == type && mapping.command == &command && mapping.eventClass == &eventClass;
    });
}

} // namespace platform
