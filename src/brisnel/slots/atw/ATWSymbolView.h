#pragma once

#include "sorbel/assets/injector/AssetReference.h"
#include "sorbel/display/view/View.h"

namespace brisnel {

/// A view that is a symbol of one of the game's packs. Each machine that has the game brings its own.
class ATWSymbolView : public Described<ATWSymbolView, View> {
public:
    ATWSymbolView(const std::string& pack, const std::string& symbol, std::string name)
        : Described(nullptr, std::move(name)), _symbol(create<AssetReference>(pack, symbol)) {}

    static void describe(Description<ATWSymbolView>& view) {
        view.property<&ATWSymbolView::_symbol>("contentRef").asset("element", {.reference = "contentRef"});
    }

private:
    std::shared_ptr<AssetReference> _symbol;
};

} // namespace brisnel
