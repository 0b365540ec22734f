#pragma once

namespace platform {

/// How often something plays or fires: so many times, but at least once, or until it is stopped.
inline constexpr int once = 1, endless = -1;

} // namespace platform
