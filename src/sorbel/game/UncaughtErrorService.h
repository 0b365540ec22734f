#pragma once

#include "platform/context/Command.h"
#include "platform/runtime/Loop.h"

namespace sorbel {

/// Reports the errors that no one caught: on the application's bus, and to the profiler.
class UncaughtErrorService : public Described<UncaughtErrorService, Actor> {
public:
    UncaughtErrorService();

private:
    void onUncaughtError(UncaughtError& error);
};

} // namespace sorbel
