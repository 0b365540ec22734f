#include "proto/Analytics.h"
#include "proto/Bootstrap.h"
#include "server/Endpoints.h"

#include <fmt/format.h>

#include <algorithm>

namespace server {

namespace {

proto::BootStrapConfig bootstrapFor(int port) {
    const std::string content = fmt::format("http://127.0.0.1:{}/content/", port);
    proto::BootStrapConfig bootstrap;
    bootstrap.saveIntervalConfig =
        proto::SaveIntervalConfig{.secondsBetweenSavesInterval = 30, .transactionsBetweenSavesInterval = 10};
    bootstrap.assetConfig = proto::AssetConfig{.clientAssetBaseUrl = content, .serverAssetBaseUrl = content};
    bootstrap.configSettings = proto::ConfigSettings{.configBaseUrl = content};
    bootstrap.killSwitchConfig = proto::KillSwitchConfig{.orxAuthEnabled = true,
                                                         .collectiblesEnabled = true,
                                                         .googleGamesBrowserLoginEnabled = true,
                                                         .tournamentsEnabled = true,
                                                         .questsEnabled = true};
    // A tournament is decided soon after its end, and its players want to know.
    bootstrap.tournamentsBootConfig = proto::TournamentsBootConfig{.autoHistoryRefreshMinInterval = 15};
    bootstrap.burstlyBootConfig = proto::BurstlyBootConfig{.pelsqZoneSetup = "test",
                                                           .lobbyIntZoneSetup = "test",
                                                           .postSlotIntZoneSetup = "test",
                                                           .postBonusIntZoneSetup = "test"};
    return bootstrap;
}

} // namespace

void addGameEndpoints(Server& server) {
    server.get("bootstrap_proto", "/rest/bootstrap",
               [&server](const Request&, Response& response) { sendMessage(bootstrapFor(server.port()), response); });
    server.get("version_check", "/rest/version", [](const Request&, Response& response) { response.status = 201; });

    // What the game tells of itself. Nobody here wants to know, as long as it can be read.
    const auto take = [&server](auto isReadable) {
        return server.forPlayer([isReadable](State&, const std::string&, const Request& request, Response& response) {
            if (!isReadable(request.body))
                response.status = 400;
        });
    };
    const auto isJson = [](const std::string& body) { return nlohmann::json::accept(body); };
    server.post("analytics_change", "/rest/analytics", take([isJson](const std::string& body) {
                    const auto batch = proto::read<proto::AnalyticsChanges>(body);
                    return std::ranges::all_of(
                        batch.changes, [&](const proto::AnalyticsChange& event) { return isJson(*event.eventData); });
                }));
    // Messages go by the networks of the devices' makers, which the simulated devices don't have.
    server.post("sendPushNotification", "/rest/push",
                server.forPlayer([](State&, const std::string&, const Request& request, Response& response) {
                    const bool isComplete = !request.get_param_value("template").empty() &&
                                            nlohmann::json::accept(request.get_param_value("parameters"));
                    if (!isComplete)
                        response.status = 400;
                }));
    server.post("stats", "/rest/stats", take(isJson));
    server.post("logs", "/rest/logs", take(isJson));
}

} // namespace server
