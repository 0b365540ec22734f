#pragma once

#include "sorbel/display/widget/AnchorView.h"

namespace brisnel {

/// A symbol of a layout, in a place that is filled at run time.
class CollectiblesPictureView : public Described<CollectiblesPictureView, View> {
public:
    CollectiblesPictureView(const std::string& pack, const std::string& symbol)
        : Described(nullptr, symbol), _symbol(create<AssetReference>(pack, symbol)) {}

    static void describe(Description<CollectiblesPictureView>& picture) {
        picture.property<&CollectiblesPictureView::_symbol>("symbol").asset("element", {.reference = "symbol"});
    }

private:
    std::shared_ptr<AssetReference> _symbol;
};

/// Puts a picture into its place. Until its pack is loaded, there is a spinner.
void showPicture(AnchorView& place, std::shared_ptr<CollectiblesPictureView> picture);

} // namespace brisnel
