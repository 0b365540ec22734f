#pragma once

#include "brisnel/common/SaveService.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/Command.h"
#include "proto/Player.h"

namespace brisnel {

/// Loads the player whenever an account has begun to be played here. What an earlier run has left is sent to the server
/// then, and if there was anything, all is loaded once more.
class PlayerLoader : public Described<PlayerLoader, Actor> {
public:
    void load();

protected:
    void onCreated() override;

private:
    /// The next step of a load, unless another one has begun since.
    template <auto Next>
    auto step() {
        return bound(this, [this, load = _load](const auto&... results) {
            if (load == _load)
                (this->*Next)(results...);
        });
    }
    void onWallet(const proto::BasePlayer& player);
    void askForProgress();
    void onProgress(const proto::PlayerStats& progress);
    void onSynced(bool isReloadNeeded);
    void proceed();

    Shared<BasePlayerModel> _wallet;
    Shared<PlayerStatsModel> _player;
    Shared<BrisnelConfigModel> _catalogue;
    Shared<SaveService> _saves;
    int _load = 0;
    bool _isLoading = false;
};

} // namespace brisnel
