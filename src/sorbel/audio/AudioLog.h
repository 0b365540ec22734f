#pragma once

#include "platform/core/Log.h"

namespace sorbel {

/// Where the audio engine says what it does.
inline constexpr platform::Logger audioLogger("AUDIO");

} // namespace sorbel
