/*
 * Passes what a bus listener has thrown on to the application's loop.
 */
#include "platform/context/Bus.h"

#include "platform/runtime/Loop.h"

namespace platform {

void Bus::onListenerFailed() {
    // The bare throw raises the exception that is being handled, so this must be called from
    // within a catch block; elsewhere it would end the program.
    Loop::current().guard([] { throw; });
}

} // namespace platform
