/*
 * Pairs a panel that only shows values with a mediator that fetches them. The mediator listens to
 * the wallet model and to the event for new player statistics, and repeats a request to the
 * server; each of these ends in a call to one of the panel's show methods. The panel keeps no
 * values itself, only its text and display elements.
 */
#pragma once

#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/model/BasePlayerModel.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "platform/context/CommandMap.h"
#include "sorbel/display/element/ITextDisplayElement.h"
#include "sorbel/display/view/ViewMediator.h"
#include "sorbel/rest/RESTServiceManager.h"

namespace brisnel {

/// Tells who plays, what the wallet holds, and whether the server is there.
class PlayerPanel : public platform::Described<PlayerPanel, sorbel::View> {
public:
    using Described::Described;

    static void describe(platform::Description<PlayerPanel>& panel) {
        panel
            .assets<&PlayerPanel::_account, &PlayerPanel::_level, &PlayerPanel::_coins, &PlayerPanel::_diamonds,
                    &PlayerPanel::_server, &PlayerPanel::_address, &PlayerPanel::_serverOn, &PlayerPanel::_serverOff>();
    }

    // Shows only the first six letters of the account; a shorter one is shown whole.
    void showPlayer(const std::string& account, std::uint32_t level);
    /// The coins are given in hundredths.
    void showWallet(double coins, double diamonds);
    // Shows the address as given, so the caller cuts the URL down to the host. Of the two server
    // signs, exactly one is visible afterwards.
    void showServer(const std::string& address, bool isOnline);

protected:
    void onInitialize() override;

private:
    std::shared_ptr<sorbel::ITextDisplayElement> _account, _level, _coins, _diamonds, _server, _address;
    std::shared_ptr<sorbel::IDisplayElement> _serverOn, _serverOff;
};

/// Keeps the panel up to date, and asks for the server again and again.
class PlayerPanelMediator : public platform::Described<PlayerPanelMediator, sorbel::ViewMediator<PlayerPanel>> {
public:
    PlayerPanelMediator(std::shared_ptr<PlayerPanel> panel, std::shared_ptr<OrxId> account,
                        std::shared_ptr<BasePlayerModel> wallet, std::shared_ptr<PlayerStatsModel> stats,
                        std::shared_ptr<sorbel::RESTServiceManager> servers,
                        std::shared_ptr<platform::CommandMap> commands)
        : Described(std::move(panel)), _account(std::move(account)), _wallet(std::move(wallet)),
          _stats(std::move(stats)), _servers(std::move(servers)), _commands(std::move(commands)) {}

    void onRegister() override;

private:
    // Reads account and level from the models; also called when new statistics arrive.
    void showPlayer();
    void showWallet();
    // Keeps itself going: every answer, also a failed one, schedules the next call.
    void askServer();
    void showServer(bool isOnline);

    std::shared_ptr<OrxId> _account;
    std::shared_ptr<BasePlayerModel> _wallet;
    std::shared_ptr<PlayerStatsModel> _stats;
    std::shared_ptr<sorbel::RESTServiceManager> _servers;
    std::shared_ptr<platform::CommandMap> _commands;
};

} // namespace brisnel
