/*
 * Compares the coins at successive admissions, and asks for a rating and a like unless they have
 * fallen.
 */
#include "brisnel/viral/FavourMoments.h"

#include "brisnel/common/events/AgeGateEvents.h"
#include "brisnel/common/events/ViralEvents.h"

namespace brisnel {

FavourMoments::FavourMoments() {
    _bus->on<PlayerAdmitted>(bound<&FavourMoments::onLobby>(this));
}

void FavourMoments::onLobby() {
    // The first visit is compared with 0. After 500, a visit with 400 asks nothing, but 400
    // becomes the new measure.
    const double before = std::exchange(_coins, _wallet->coins());
    if (_coins < before)
        return;
    _bus->tell(AskForRating{});
    _bus->tell(AskForLike{});
}

} // namespace brisnel
