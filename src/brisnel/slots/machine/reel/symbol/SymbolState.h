#pragma once

#include <string>

namespace brisnel {

/// What a symbol does: an animation of its flipbooks, and the display state of the same name. States are compared by
/// their addresses, so they have to live longer than the symbols that are in them.
struct SymbolState {
    std::string animationName;
    bool loopAnimation = false;
    /// Follows when an animation that doesn't loop has ended.
    const SymbolState* nextState = nullptr;

    static const SymbolState IDLE, WIN;
    /// The symbol's reel has stopped.
    static const SymbolState LANDING, LANDING_NOLOOP;
    /// A wild grows over its reel, from the top, the middle or the bottom.
    static const SymbolState LANDING_EXPAND_DOWN, LANDING_EXPAND_MID, LANDING_EXPAND_UP;
};

} // namespace brisnel
