#pragma once

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/View.h"

namespace brisnel {

/// A symbol as the reels show it: a picture.
class SymbolBasicView : public Described<SymbolBasicView, View> {
public:
    SymbolBasicView(const std::string& symbolLibrary, std::string symbolId);

    static void describe(Description<SymbolBasicView>& symbol);

    const std::string& symbolId() const { return _symbolId; }

protected:
    /// Made of another symbol of the library.
    SymbolBasicView(const std::string& symbolLibrary, std::string symbolId, std::string symbolName);

private:
    std::string _symbolId;
    std::shared_ptr<AssetReference> _art;
};

} // namespace brisnel
