#include "brisnel/slots/machine/reel/SymbolHolderView.h"

#include "platform/display/Container.h"
#include "sorbel/display/element/VitrelDisplayElement.h"
#include "sorbel/display/widget/AnchorView.h"

#include <algorithm>

namespace brisnel {

/// What the eye keeps of symbols that pass too fast for it: each is seen twice more, faintly, above and below itself.
class MotionTrail : public Described<MotionTrail, Node> {
public:
    std::vector<std::shared_ptr<Node>> symbols;

protected:
    void render(Painter& painter, const DrawState& state) override {
        constexpr double distance = 13, faint = 0.3;
        for (const double y : {-distance, distance})
            for (const auto& symbol : symbols)
                symbol->draw(painter, {state.matrix * Matrix{1, 0, 0, 1, 0, y}, state.alpha * faint, state.blendMode});
    }
};

namespace {

std::shared_ptr<Node> nodeOf(const IDisplayElement& element) {
    const auto* const vitrel = dynamic_cast<const VitrelDisplayElement*>(&element);
    return vitrel ? vitrel->displayObject() : nullptr;
}

} // namespace

SymbolHolderView::SymbolHolderView(std::shared_ptr<IDisplayElement> holder)
    : Described(std::move(holder)), _home(element()->y()) {
    setShouldTickChildren(false);
}

void SymbolHolderView::setSymbols(Symbols symbols, std::span<const std::string> tallSymbols,
                                  IDisplayElementContainer& symbolsLayer) {
    _symbols = std::move(symbols);
    for (const auto& symbol : _symbols) {
        // One without a picture leaves its place empty.
        if (!symbol->isInitialized())
            continue;
        symbol->hide();
        const auto tall = std::ranges::find(tallSymbols, symbol->symbolId());
        const auto height = tallSymbols.end() - tall;
        symbolsLayer.addChildAt(*symbol->element(), std::min(static_cast<int>(height), symbolsLayer.numChildren()));
    }
    addTrail(symbolsLayer);
    const auto reel = element()->parent();
    for (const auto& anchor : getChildViewsByClass<AnchorView>())
        _places.push_back({{reel->x() + element()->x() + anchor->element()->x(), reel->y() + anchor->element()->y()}});
}

void SymbolHolderView::addTrail(IDisplayElementContainer& symbolsLayer) {
    _trail = create<MotionTrail>();
    _trail->setVisible(false);
    if (const auto layer = std::dynamic_pointer_cast<Container>(nodeOf(symbolsLayer)))
        layer->addChildAt(_trail, 0);
}

void SymbolHolderView::setBlurred(bool isBlurred) {
    if (_trail)
        _trail->setVisible(isBlurred);
}

void SymbolHolderView::putSymbols(std::size_t firstPosition) {
    _firstPosition = firstPosition;
    _isPlaced = false;
}

void SymbolHolderView::placeSymbols() {
    if (std::exchange(_isPlaced, true) || _symbols.empty())
        return;
    for (const Place& place : _places)
        if (place.symbol)
            place.symbol->hide();
    _trail->symbols.clear();
    for (std::size_t index = 0; index < _places.size(); ++index) {
        SymbolBasicView& symbol = *_symbols[(_firstPosition + index) % _symbols.size()];
        _places[index].symbol = &symbol;
        symbol.element()->setX(_places[index].position.x);
        symbol.element()->setScaleY(_stretch);
        symbol.show();
        if (auto node = nodeOf(*symbol.element()))
            _trail->symbols.push_back(std::move(node));
    }
}

void SymbolHolderView::setSymbolsVisible(std::size_t place, bool isVisible) {
    placeSymbols();
    if (place < _places.size() && _places[place].symbol)
        _places[place].symbol->element()->setVisible(isVisible);
}

void SymbolHolderView::setAllSymbolsVisible(bool isVisible) {
    for (std::size_t place = 0; place < _places.size(); ++place)
        setSymbolsVisible(place, isVisible);
}

const SymbolBasicView* SymbolHolderView::symbolAt(std::size_t place) const {
    return place < _places.size() ? _places[place].symbol : nullptr;
}

void SymbolHolderView::onTick(std::uint32_t deltaMs) {
    Described::onTick(deltaMs);
    placeSymbols();
    const double y = element()->y();
    for (const Place& place : _places)
        if (place.symbol)
            place.symbol->element()->setY(place.position.y + y);
}

void SymbolHolderView::dispose() {
    for (const auto& symbol : _symbols)
        symbol->dispose();
    Described::dispose();
}

} // namespace brisnel
