#include "server/Endpoints.h"

namespace server {

namespace {

/// Without the sample content there are no tournaments.
TournamentPlan readPlan(const Server& server) {
    const std::string plan = server.readConfiguration("tournaments");
    const std::string machine = server.readConfiguration("s1g1m1_math");
    if (plan.empty() || machine.empty())
        return {};
    return {nlohmann::json::parse(plan), proto::read<proto::MachineModeDescription>(machine)};
}

} // namespace

void addTournamentEndpoints(Server& server) {
    server.use([&](State& state) { state.tournaments.plan = readPlan(server); });
    const auto answer = [&server](State& state, const std::string& account, const Request& request,
                                  Response& response) {
        const std::int64_t now = server.date().now() * 1000;
        state.tournaments.settle(now);
        sendMessage(state.tournaments.running(account, now, request.get_param_value("slotMachineId")), response);
    };
    server.get("tournaments_user", "/rest/tournaments/machine", server.forPlayer(answer));
    server.get("tournaments_all", "/rest/tournaments", server.forPlayer(answer));
}

} // namespace server
