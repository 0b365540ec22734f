#include "proto/Bootstrap.h"
#include "server/Endpoints.h"
#include "server/Server.h"

#include <fmt/format.h>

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
    return bootstrap;
}

} // namespace

void addGameEndpoints(Server& server) {
    server.get("bootstrap_proto", "/rest/bootstrap",
               [&server](const Request&, Response& response) { sendMessage(bootstrapFor(server.port()), response); });
    server.get("version_check", "/rest/version", [](const Request&, Response& response) { response.status = 201; });

    // What the game tells of itself. Nobody here wants to know.
    const auto take = [](State&, const std::string&, const Request&, Response&) {};
    server.post("analytics_change", "/rest/analytics", server.forPlayer(take));
    server.post("stats", "/rest/stats", server.forPlayer(take));
    server.post("logs", "/rest/logs", server.forPlayer(take));
}

} // namespace server
