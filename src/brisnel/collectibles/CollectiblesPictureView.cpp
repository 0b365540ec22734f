/*
 * Puts in the spinner first, if it is needed, and the picture straight after it within the same
 * call.
 */
#include "brisnel/collectibles/CollectiblesPictureView.h"

namespace brisnel {

void showPicture(AnchorView& place, std::shared_ptr<CollectiblesPictureView> picture) {
    if (!picture->isInitialized())
        place.setView(create<CollectiblesPictureView>("collectibles", "_Components_ComponentLoadSpinner"));
    place.setView(std::move(picture));
}

} // namespace brisnel
