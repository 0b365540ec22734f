#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"

#include <span>

namespace brisnel {

/// Places the symbols of a strip on the anchors of a reel, from the top to the bottom.
///
/// The symbols of all reels are drawn in a layer of their own, so that it takes few calls. They follow the holder,
/// which the reel's display states move.
class SymbolHolderView : public platform::Described<SymbolHolderView, sorbel::View> {
public:
    using Symbols = std::vector<std::shared_ptr<SymbolBasicView>>;

    using Described::Described;

    /// Puts the symbols into the layer. The tall ones lie over the others, the first highest.
    void setSymbols(Symbols symbols, std::span<const std::string> tallSymbols,
                    sorbel::IDisplayElementContainer& symbolsLayer);
    /// Shows the strip from that position on.
    void putSymbols(int firstPosition);

    // By the place on the reel, from the top.
    void setSymbolsVisible(int index, bool isVisible);
    void setAllSymbolsVisible(bool isVisible);

    void onTick(std::uint32_t deltaMs) override;

protected:
    void onInitialize() override;

private:
    struct Place {
        platform::Point position;
        SymbolBasicView* symbol = nullptr;
    };

    Symbols _symbols;
    std::vector<Place> _places;
    platform::Point _home;
};

} // namespace brisnel
