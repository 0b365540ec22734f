#pragma once

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/View.h"

namespace sorbel {

/// A view, or a dialog, that is the symbol which its maker names. A class whose symbol is always the same names it in
/// its description.
template <class Base>
class MadeOfSymbol : public Described<MadeOfSymbol<Base>, Base> {
public:
    /// Further packs are for what is to be put into the symbol.
    MadeOfSymbol(std::string pack, std::string symbol, std::string name = {}, std::string furtherPacks = {})
        : Described<MadeOfSymbol, Base>(nullptr, std::move(name)),
          _symbol(create<AssetReference>(std::move(pack), std::move(symbol), std::move(furtherPacks))) {}

    static void describe(Description<MadeOfSymbol>& view) {
        view.template property<&MadeOfSymbol::_symbol>("symbol").asset("element", {.reference = "symbol"});
    }

private:
    std::shared_ptr<AssetReference> _symbol;
};

} // namespace sorbel
