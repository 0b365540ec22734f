#pragma once

#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// Lies over the reels. It has an anchor for each window, of the window's name, for the symbols that win.
class WinSymbolHolderView : public Described<WinSymbolHolderView, View> {
public:
    using Described::Described;

    std::vector<std::shared_ptr<AnchorView>> winSymbolAnchors() { return getChildViewsByClass<AnchorView>(); }
};

} // namespace brisnel
