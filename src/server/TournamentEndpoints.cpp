/*
 * Answers which tournaments are running, for one machine or for all, with one handler behind both
 * routes.
 */
#include "server/Endpoints.h"

#include <charconv>

namespace server {

void addTournamentEndpoints(Server& server) {
    const auto answer = [&server](State& state, const std::string& account, const Request& request,
                                  Response& response) {
        const std::string number = request.get_param_value("playerLevel");
        std::uint32_t level = 0;
        // A missing, unreadable or too large number leaves the level at 0. That does no harm, as
        // running takes the higher of this and the saved level.
        std::from_chars(number.data(), number.data() + number.size(), level);
        sendMessage(state.tournaments.running(account, level, server.date().now() * 1000,
                                              request.get_param_value("slotMachineId")),
                    response);
    };
    server.get("tournaments_user", "/rest/tournaments/machine", server.forPlayer(answer));
    server.get("tournaments_all", "/rest/tournaments", server.forPlayer(answer));
}

} // namespace server
