/*
 * Ties a symbol's id to its picture in the library, which is named "reel_" and the id unless a
 * derived class passes another name.
 */
#include "brisnel/slots/machine/reel/symbol/SymbolBasicView.h"

namespace brisnel {

SymbolBasicView::SymbolBasicView(const std::string& symbolLibrary, std::string symbolId)
    : SymbolBasicView(symbolLibrary, symbolId, "reel_" + symbolId) {}

SymbolBasicView::SymbolBasicView(const std::string& symbolLibrary, std::string symbolId, std::string symbolName)
    : _symbolId(std::move(symbolId)), _art(create<AssetReference>(symbolLibrary, std::move(symbolName))) {}

void SymbolBasicView::describe(Description<SymbolBasicView>& symbol) {
    symbol.property<&SymbolBasicView::_art>("art").asset("element", {.reference = "art"});
}

} // namespace brisnel
