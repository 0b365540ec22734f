#include "server/Endpoints.h"

#include <charconv>
#include <cstdio>

namespace server {

namespace {

/// Without the sample content there are no tournaments, nor with one that can't be read. The rest of the game goes on.
TournamentPlan readPlan(const Server& server) try {
    const std::string plan = server.readConfiguration("tournaments");
    const std::string machine = server.readConfiguration("s1g1m1_math");
    if (plan.empty() || machine.empty())
        return {};
    return {nlohmann::json::parse(plan), proto::read<proto::MachineModeDescription>(machine)};
} catch (const std::exception& error) {
    std::fprintf(stderr, "brisnel_server: there are no tournaments. %s\n", error.what());
    return {};
}

} // namespace

void addTournamentEndpoints(Server& server) {
    server.use([&](State& state) { state.tournaments.plan = readPlan(server); });
    const auto answer = [&server](State& state, const std::string& account, const Request& request,
                                  Response& response) {
        const std::string number = request.get_param_value("playerLevel");
        std::uint32_t level = 0;
        std::from_chars(number.data(), number.data() + number.size(), level);
        sendMessage(state.tournaments.running(account, level, server.date().now() * 1000,
                                              request.get_param_value("slotMachineId")),
                    response);
    };
    server.get("tournaments_user", "/rest/tournaments/machine", server.forPlayer(answer));
    server.get("tournaments_all", "/rest/tournaments", server.forPlayer(answer));
}

} // namespace server
