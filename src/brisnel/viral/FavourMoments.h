#pragma once

#include "brisnel/common/model/BasePlayerModel.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Finds the moments when a player may be asked for a favour: in a lobby, and not after a loss.
class FavourMoments : public platform::Described<FavourMoments, platform::Object> {
public:
    FavourMoments();

private:
    void onLobby();

    /// At the last visit to a lobby.
    double _coins = 0;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<BasePlayerModel> _wallet;
};

} // namespace brisnel
