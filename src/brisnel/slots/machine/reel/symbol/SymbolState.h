#pragma once

#include <memory>
#include <string>

namespace brisnel {

/// What a symbol does: an animation of its flipbooks, and the display state of the same name.
struct SymbolState {
    /// Two states that say the same are still two: a symbol starts over in the second.
    using Ptr = std::shared_ptr<const SymbolState>;

    std::string animationName;
    bool loopAnimation = false;
    /// Follows when an animation that doesn't loop has ended.
    Ptr nextState = nullptr;

    static const Ptr IDLE, WIN;
    /// The symbol's reel has stopped.
    static const Ptr LANDING, LANDING_NOLOOP;
    /// A wild grows over its reel, from the top, the middle or the bottom.
    static const Ptr LANDING_EXPAND_DOWN, LANDING_EXPAND_MID, LANDING_EXPAND_UP;
};

} // namespace brisnel
