#pragma once

#include "brisnel/common/SaveService.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"
#include "proto/Player.h"

namespace brisnel {

/// Loads the player whenever an account has begun to be played here, and puts that player in the former one's place:
/// all at once, when everything is known. What an earlier run has left is sent to the server before, and if it took
/// anything, all is loaded once more. What it doesn't take, the player begins with all the same.
class PlayerLoader : public Described<PlayerLoader, Actor> {
public:
    void load();

protected:
    void onCreated() override;

private:
    /// What has come by now.
    struct Load {
        std::optional<proto::BasePlayer> wallet;
        std::optional<proto::PlayerStats> progress;
        /// The server has saved something since.
        bool isOutdated = false;
    };

    /// The next step of a load, unless another one has begun since.
    template <auto Next>
    auto step() {
        return bound(this, [this, load = _load](const auto&... results) {
            if (load == _load)
                (this->*Next)(results...);
        });
    }
    void askForProgress();
    void onWallet(const proto::BasePlayer& player);
    void onProgress(const proto::PlayerStats& progress);
    void sendWhatWaits();
    void replace();
    proto::PlayerState loadedPlayer() const;
    /// Whoever waits for the player, unless another one may still come.
    void answer();
    void tellReady();

    Shared<BasePlayerModel> _wallet;
    Shared<PlayerStatsModel> _player;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<SaveService> _saves;
    Shared<AuthService> _session;
    /// None when the player is there.
    std::shared_ptr<Load> _load;
    bool _isAwaited = false;
};

} // namespace brisnel
