#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Finds the moments when a player may be asked for a favour: in a lobby, and not after a loss.
class FavourMoments : public Described<FavourMoments, Object> {
public:
    FavourMoments();

private:
    void onLobby();

    /// At the last visit to a lobby.
    double _coins = 0;
    Shared<Bus> _bus;
    Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
