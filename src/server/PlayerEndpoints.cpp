/*
 * Gives the game the player's wallet and progress, and takes its saves. Each handler runs through
 * forPlayer and leaves the rules to the shared state, above all to Players. Times are handed on in
 * milliseconds, made from a clock in seconds.
 */
#include "proto/Player.h"
#include "server/BadRequest.h"
#include "server/Endpoints.h"

namespace server {

void addPlayerEndpoints(Server& server) {
    server.get("get_player_proto", "/rest/player",
               server.forPlayer([](State& state, const std::string& account, const Request&, Response& response) {
                   const Player player = state.players.find(account);
                   proto::BasePlayer answer{.orxId = account};
                   answer.wallets = {{.balance = player.diamonds, .currencyType = "DIAMONDS"},
                                     {.balance = player.coins, .currencyType = "COINS"}};
                   state.purchases.onWalletSent(account);
                   sendMessage(answer, response);
               }));
    server.get(
        "get_player_stats_proto", "/rest/player/stats",
        server.forPlayer([&server](State& state, const std::string& account, const Request&, Response& response) {
            // Comes before the progress is read, so that whatever settling stores for the player
            // is in this answer already.
            state.tournaments.settle(account, server.date().now() * 1000);
            proto::PlayerStats stats = state.players.find(account).stats;
            // This and the next are filled into a copy for the answer and aren't stored.
            stats.lastSave = state.players.lastSave(stats);
            stats.purchasesElsewhere = state.purchases.countElsewhere(account, state.accounts.deviceOf(account));
            sendMessage(stats, response);
        }));
    server.post("save_change", "/rest/save",
                server.forPlayer(
                    [&server](State& state, const std::string& account, const Request& request, Response& response) {
                        // A save that is ahead has been stored like any other, and 202 merely
                        // tells that earlier ones are missing. With 409, nothing was stored.
                        switch (state.players.save(account, readRequest<proto::ChangeList>(request.body),
                                                   server.date().now() * 1000)) {
                        case Players::Saving::done:
                            return;
                        case Players::Saving::ahead:
                            response.status = 202;
                            return;
                        case Players::Saving::outdated:
                            response.status = 409;
                        }
                    }));
}

} // namespace server
