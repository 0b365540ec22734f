#include "brisnel/collectibles/CollectiblesPictureView.h"

namespace brisnel {

void showPicture(sorbel::AnchorView& place, std::shared_ptr<CollectiblesPictureView> picture) {
    if (!picture->isInitialized())
        place.setView(platform::create<CollectiblesPictureView>("collectibles", "_Components_ComponentLoadSpinner"));
    place.setView(std::move(picture));
}

} // namespace brisnel
