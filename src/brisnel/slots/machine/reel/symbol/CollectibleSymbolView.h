#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolView.h"

namespace brisnel {

/// A pack of cards. When it is won, it flies to where the player keeps the others.
class CollectibleSymbolView : public Described<CollectibleSymbolView, SymbolView> {
public:
    using Described::Described;

    static void describe(Description<CollectibleSymbolView>& symbol) {
        symbol.asset<&CollectibleSymbolView::_componentLuckyPack>({.isOptional = true});
    }

    /// Does nothing while there is no button for collectibles.
    void playLastSymbolWinAnimation();
    void dispose() override;

private:
    void onArrived();

    std::shared_ptr<IDisplayElementContainer> _componentLuckyPack;
};

} // namespace brisnel
