#pragma once

#include "brisnel/ads/BurstlySystemModel.h"
#include "brisnel/common/PlayersOwn.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/common/model/StoreModel.h"
#include "brisnel/save/SaveDeltaHelper.h"
#include "brisnel/tessik/TessikIdentity.h"
#include "platform/context/Bus.h"
#include "platform/runtime/Timer.h"

namespace brisnel {

/// What the network has paid for offers, and the game has not yet. It is credited, saved, and taken off the network's
/// account.
class OfferRewards : public Described<OfferRewards, Object, IAdRewardListener> {
public:
    /// Does so as soon as all are known: the device, the player and the network's configuration.
    void start();
    enum class Refresh { no, yes };
    /// Has the network report, and first ask for news itself.
    void update(Refresh refresh = Refresh::yes);
    /// Asks the network at once, and then for three minutes until it has something.
    void poll();

    void didUpdateBalances(const std::vector<AdReward>& rewards) override;
    void didFailToUpdateBalances(const std::string& error) override;

protected:
    void onCreated() override;

private:
    /// From then on it is known what the player has been given before.
    void onPlayerLoaded();
    /// Whoever watches is paid, whoever plays on the device by then.
    void signIn();
    std::string user() const { return _identity->tessikUserId() + '/' + _player->id; }
    void take(const AdReward& reward);
    /// It comes when the player thinks of other things.
    void announce(const std::string& currency, double amount);
    void credit(const std::string& currency, double amount, const proto::OfferAccount& account);

    std::shared_ptr<Extension> _context;
    std::shared_ptr<Timer> _polls;
    PlayersOwn<bool> _isPlayerLoaded;
    /// By the ids of their accounts.
    std::map<std::string, std::uint64_t> _claimed;
    Shared<Bus> _bus;
    Shared<BurstlySystemModel> _system;
    Shared<TessikIdentity> _identity;
    Shared<PlayerStatsModel> _player;
    Shared<SaveDeltaHelper> _changes;
    Shared<StoreModel> _store;
};

} // namespace brisnel
