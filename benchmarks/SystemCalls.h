#pragma once

#include <functional>

/// How often this thread has waited for the disk itself.
extern thread_local int diskSyncs;

/// What has gone to the GPU for textures.
extern thread_local double textureBytes;

/// Called whenever this thread sends something to another program.
extern thread_local std::function<void()> onSend;
