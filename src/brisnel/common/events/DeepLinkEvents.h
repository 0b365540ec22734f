#pragma once

namespace brisnel {

/// Whether the game can follow links into it now.
struct EnableDeepLinks {
    static constexpr const char* TYPE = "DeepLinkEvents_EnableDeepLink";
    bool isEnabled = true;
};

} // namespace brisnel
