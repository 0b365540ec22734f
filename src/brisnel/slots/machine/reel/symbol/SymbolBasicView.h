#pragma once

#include "sorbel/display/view/MadeOfSymbol.h"

namespace brisnel {

/// A symbol as the reels show it: a picture.
class SymbolBasicView : public Described<SymbolBasicView, MadeOfSymbol<View>> {
public:
    SymbolBasicView(const std::string& symbolLibrary, const std::string& symbolId)
        : SymbolBasicView(symbolLibrary, symbolId, "reel_" + symbolId) {}

    const std::string& symbolId() const { return _symbolId; }

protected:
    /// Made of another symbol of the library.
    SymbolBasicView(const std::string& symbolLibrary, std::string symbolId, const std::string& symbolName)
        : Described(symbolLibrary, symbolName), _symbolId(std::move(symbolId)) {}

private:
    std::string _symbolId;
};

} // namespace brisnel
