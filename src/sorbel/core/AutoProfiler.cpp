/*
 * Names the kinds of measure by their place in the enum, and lets a destroyed profiler uninstall
 * only itself.
 */
#include "sorbel/core/AutoProfiler.h"

namespace sorbel {

std::string_view nameOf(AutoProfilerEnum kind) {
    constexpr std::string_view names[] = {"FRAME_TIME", "LOADING_TIME", "CLIENT_ERRORS"};
    return names[static_cast<int>(kind)];
}

IAutoProfiler::~IAutoProfiler() {
    if (_instance == this)
        _instance = nullptr;
}

} // namespace sorbel
