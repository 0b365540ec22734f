/*
 * Lets commands reach the injector and the bus through the command map that they hold.
 */
#include "platform/context/CommandMap.h"

namespace platform {

// Takes the map from the injector that is current at this moment, so one must be current whenever
// a command is made.
BasicCommand::BasicCommand() : _commandMap(Injector::current().get<CommandMap>()) {}

Injector& BasicCommand::injector() const {
    return _commandMap->injector();
}

Bus& BasicCommand::bus() const {
    return _commandMap->bus();
}

} // namespace platform
