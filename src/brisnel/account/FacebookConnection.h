#pragma once

#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/PlayerEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "platform/context/Bus.h"
#include "proto/SaveChange.h"

namespace brisnel {

/// Whether others see the player by the name at Facebook. Who leaves that with one device has left it with all, and is
/// back as soon as it opens the game on any. Only what changes is saved: a save without need would keep the player's
/// other device from saving what it has won.
class FacebookConnection : public Described<FacebookConnection, Object> {
public:
    void leave() { set(false); }

protected:
    void onCreated() override {
        Shared<PlayerStatsModel>()->onEachLoad(
            bound(this, [this](const proto::PlayerStats& player) { _isConnected = !player.hasLeftFacebook; }));
        Shared<Bus>()->on<PlayerReady>(bound(this, [this] {
            if (Shared<AuthService>()->isOpenedBy(LoginEndpointType::FACEBOOK))
                set(true);
        }));
    }

private:
    void set(bool isConnected) {
        if (std::exchange(_isConnected, isConnected) != isConnected)
            _changes->record(proto::FacebookConnectionChange{.isConnected = isConnected});
    }

    bool _isConnected = true;
    Shared<SaveDeltaHelper> _changes;
};

} // namespace brisnel
