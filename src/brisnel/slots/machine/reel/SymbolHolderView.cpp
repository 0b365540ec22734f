/*
 * Shows a window onto a strip of symbols and draws it in a layer outside the holder. setSymbols
 * comes first, as it finds the places; after that putSymbols only notes a position, and the next
 * tick gives the places their symbols, moves the cross-fade on and draws. The places point into
 * the strip's own list, so that list must stay as it is once symbols are placed.
 */
#include "brisnel/slots/machine/reel/SymbolHolderView.h"

#include "sorbel/display/widget/AnchorView.h"

#include <algorithm>

namespace brisnel {

void SymbolHolderView::Symbol::setVisible(bool isVisible) const {
    sharp->element()->setVisible(isVisible);
    if (smear)
        smear->setVisible(isVisible);
}

void SymbolHolderView::Symbol::draw(const Point& position, double smeared) const {
    sharp->element()->setX(position.x);
    sharp->element()->setY(position.y);
    if (!smear)
        return;
    // The two alphas add up to 1: at 0.25 the sharp picture has 0.75 and the smear 0.25.
    sharp->element()->setAlpha(1 - smeared);
    smear->setX(position.x);
    smear->setY(position.y);
    smear->setAlpha(smeared);
}

SymbolHolderView::SymbolHolderView(std::shared_ptr<IDisplayElement> holder)
    : Described(std::move(holder)), _home(element()->y()) {
    setShouldTickChildren(false);
}

void SymbolHolderView::setSymbols(Symbols symbols, std::span<const std::string> tallSymbols,
                                  IDisplayElementContainer& symbolsLayer) {
    _symbols = std::move(symbols);
    for (const auto& [sharp, smear] : _symbols) {
        // One without a picture leaves its place empty.
        if (!sharp->isInitialized())
            continue;
        sharp->hide();
        // The index counts from the end of the list: of two tall ids the first gets 2, the second
        // 1, and an id that isn't listed 0. It is held to the number of children, so that it never
        // points past the end of the layer.
        const auto tall = std::ranges::find(tallSymbols, sharp->symbolId());
        const auto height = tallSymbols.end() - tall;
        symbolsLayer.addChildAt(*sharp->element(), std::min(static_cast<int>(height), symbolsLayer.numChildren()));
        if (smear) {
            smear->setVisible(false);
            symbolsLayer.addChildAt(*smear, 0);
        }
    }
    const auto reel = element()->parent();
    // The holder's y is left out because onTick adds the current one: a reel at 100, an anchor at
    // 50 and a holder at 20 draw at 170.
    for (const auto& anchor : getChildViewsByClass<AnchorView>())
        _places.push_back({{reel->x() + element()->x() + anchor->element()->x(), reel->y() + anchor->element()->y()}});
}

void SymbolHolderView::putSymbols(std::size_t firstPosition) {
    _firstPosition = firstPosition;
    _isPlaced = false;
}

void SymbolHolderView::placeSymbols() {
    if (std::exchange(_isPlaced, true) || _symbols.empty())
        return;
    // Hiding comes before showing, since a symbol can be in the old window and in the new one.
    for (const Place& place : _places)
        if (place.symbol)
            place.symbol->setVisible(false);
    for (std::size_t index = 0; index < _places.size(); ++index) {
        // The strip is a ring: with 10 symbols, position 8 fills three places with 8, 9 and 0.
        _places[index].symbol = &_symbols[(_firstPosition + index) % _symbols.size()];
        _places[index].symbol->setVisible(true);
    }
}

void SymbolHolderView::setSymbolsVisible(std::size_t place, bool isVisible) {
    // A placement that is still due would make the symbol visible again at the next tick, so it is
    // done first.
    placeSymbols();
    if (place < _places.size() && _places[place].symbol)
        _places[place].symbol->sharp->element()->setVisible(isVisible);
}

void SymbolHolderView::setAllSymbolsVisible(bool isVisible) {
    for (std::size_t place = 0; place < _places.size(); ++place)
        setSymbolsVisible(place, isVisible);
}

const SymbolBasicView* SymbolHolderView::symbolAt(std::size_t place) const {
    return place < _places.size() && _places[place].symbol ? _places[place].symbol->sharp.get() : nullptr;
}

void SymbolHolderView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    placeSymbols();
    smearSymbols(deltaMs);
    const double y = element()->y();
    for (const auto& [position, symbol] : _places)
        if (symbol)
            symbol->draw({position.x, position.y + y}, _smeared);
}

/// A sudden change would be a flash, too.
void SymbolHolderView::smearSymbols(std::uint32_t deltaMs) {
    // A tick of 10 ms adds 0.25 while rushing and takes away 0.125 afterwards.
    constexpr double msToSmear = 40, msToSharpen = 80;
    _smeared =
        _isRushing ? std::min(_smeared + deltaMs / msToSmear, 1.0) : std::max(_smeared - deltaMs / msToSharpen, 0.0);
}

void SymbolHolderView::dispose() {
    for (const Symbol& symbol : _symbols) {
        symbol.sharp->dispose();
        if (symbol.smear)
            symbol.smear->dispose();
    }
    Described::dispose();
}

} // namespace brisnel
