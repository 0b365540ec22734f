#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"
#include "platform/display/Geometry.h"

#include <span>

namespace brisnel {

/// Shows a part of a strip: a symbol on each anchor of a reel, from the top to the bottom.
///
/// The symbols of all reels are drawn in a layer of their own, so that it takes few calls. With each tick they follow
/// the holder, which the reel's display states move.
class SymbolHolderView : public Described<SymbolHolderView, View> {
public:
    struct Symbol {
        std::shared_ptr<SymbolBasicView> sharp;
        /// What is seen of it while it rushes past. A pack of an older release has none, and its symbols stay sharp.
        std::shared_ptr<IDisplayElement> smear;

        void setVisible(bool isVisible) const;
        /// The smear covers as much of it as told, from 0 to 1.
        void draw(const Point& position, double smeared) const;
    };
    using Symbols = std::vector<Symbol>;

    explicit SymbolHolderView(std::shared_ptr<IDisplayElement> element);

    /// Puts the symbols of the strip into the layer. The tall ones lie over the others, the first highest.
    void setSymbols(Symbols symbols, std::span<const std::string> tallSymbols, IDisplayElementContainer& symbolsLayer);
    /// Shows the strip from that position on. It is seen with the next tick, when the holder's own motion is, too.
    void putSymbols(std::size_t firstPosition);
    /// Whether the strip moves too fast for sharp symbols: they would flicker.
    void setRushing(bool isRushing) { _isRushing = isRushing; }
    /// Back to where the layout has the holder.
    void goHome() { element()->setY(_home); }

    // By the place on the reel, from the top.
    void setSymbolsVisible(std::size_t place, bool isVisible);
    void setAllSymbolsVisible(bool isVisible);
    /// None for a place that the reel doesn't have.
    const SymbolBasicView* symbolAt(std::size_t place) const;

    void onTick(std::uint32_t deltaMs) override;
    void dispose() override;

private:
    struct Place {
        Point position;
        const Symbol* symbol = nullptr;
    };

    void placeSymbols();
    void smearSymbols(std::uint32_t deltaMs);

    Symbols _symbols;
    std::vector<Place> _places;
    double _home;
    bool _isRushing = false;
    /// How far the smears have taken the place of the symbols, from 0 to 1.
    double _smeared = 0;
    std::size_t _firstPosition = 0;
    bool _isPlaced = true;
};

} // namespace brisnel
