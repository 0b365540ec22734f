#include "platform/context/Context.h"

namespace platform {

// The injector holds itself and the maps that use it, and a command that waits for an event holds the bus: both have to
// let go.
Context::~Context() {
    _bus->removeEventListeners();
    _injector->unmapAll();
}

void Context::onCreated() {
    mapInjections();
    startup();
}

void Context::mapInjections() {
    _injector->serveApplication();
    _injector->mapValue(_injector);
    _injector->mapValue(_bus);
    _injector->mapValue(_commandMap);
    _injector->mapValue(_mediatorMap);
}

} // namespace platform
