#pragma once

#include <functional>

/// How often this thread has waited for the disk itself.
extern thread_local int diskSyncs;

/// Called whenever this thread sends something to another program.
extern thread_local std::function<void()> onSend;
