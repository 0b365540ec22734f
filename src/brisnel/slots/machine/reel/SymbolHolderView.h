#pragma once

#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"
#include "platform/display/Geometry.h"

#include <span>

namespace brisnel {

class MotionTrail;

/// Shows a part of a strip: a symbol on each anchor of a reel, from the top to the bottom.
///
/// The symbols of all reels are drawn in a layer of their own, so that it takes few calls. With each tick they follow
/// the holder, which the reel's display states move.
class SymbolHolderView : public Described<SymbolHolderView, View> {
public:
    using Symbols = std::vector<std::shared_ptr<SymbolBasicView>>;

    explicit SymbolHolderView(std::shared_ptr<IDisplayElement> element);

    /// Puts the symbols of the strip into the layer. The tall ones lie over the others, the first highest.
    void setSymbols(Symbols symbols, std::span<const std::string> tallSymbols, IDisplayElementContainer& symbolsLayer);
    /// Shows the strip from that position on. It is seen with the next tick, when the holder's own motion is, too.
    void putSymbols(std::size_t firstPosition);
    /// How much higher than drawn the symbols are from the next position on. Fast ones run into each other.
    void setStretch(double stretch) { _stretch = stretch; }
    /// Whether the symbols leave a trail.
    void setBlurred(bool isBlurred);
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
        SymbolBasicView* symbol = nullptr;
    };

    void addTrail(IDisplayElementContainer& symbolsLayer);
    void placeSymbols();

    Symbols _symbols;
    std::vector<Place> _places;
    std::shared_ptr<MotionTrail> _trail;
    double _home;
    double _stretch = 1;
    std::size_t _firstPosition = 0;
    bool _isPlaced = true;
};

} // namespace brisnel
