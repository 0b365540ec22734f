#pragma once

#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "proto/SaveChange.h"

namespace brisnel {

/// Whether the player is shown to others at Facebook. Only what changes is saved: a save without need would keep the
/// player's other device from saving what it has won.
class FacebookConnection : public Described<FacebookConnection, Object> {
public:
    void set(bool isConnected) {
        if (std::exchange(_isConnected, isConnected) != isConnected)
            _changes->record(proto::FacebookConnectionChange{.isConnected = isConnected});
    }

protected:
    void onCreated() override {
        Shared<PlayerStatsModel>()->onEachLoad(
            bound(this, [this](const proto::PlayerStats& player) { _isConnected = !player.hasLeftFacebook; }));
    }

private:
    bool _isConnected = true;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
