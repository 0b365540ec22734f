#include "server/Endpoints.h"

#include <fstream>
#include <string>

namespace server {

namespace {

void sendFile(const std::filesystem::path& file, const char* type, Response& response) {
    std::ifstream stream(file, std::ios::binary);
    if (!is_regular_file(file) || !stream) {
        response.status = 404;
        return;
    }
    response.set_content(std::string(std::istreambuf_iterator<char>(stream), {}), type);
}

/// The configuration that only players get.
constexpr const char* servedHere = "outcome_events";
constexpr const char* protobuf = "application/x-protobuf";

} // namespace

void addContentEndpoints(Server& server) {
    server.get("dlc_index", "/rest/dlc_index", [&server](const Request&, Response& response) {
        sendFile(server.content() / "dlc_index.json", "application/json", response);
    });
    server.get("config_index", "/rest/config_index", [&server](const Request&, Response& response) {
        nlohmann::json index = server.configurationIndex();
        if (auto& entries = index["configuration-index"]; entries.contains(servedHere))
            entries[servedHere]["server-url"] = servedHere;
        sendJson(index, response);
    });
    server.get("get_configuration", "/rest/config/resource",
               server.forPlayer([&server](State&, const std::string&, const Request& request, Response& response) {
                   sendFile(server.findConfiguration(request.get_param_value("resource")), protobuf, response);
               }));
    server.get("page", R"(/pages/([\w-]+))", [&server](const Request& request, Response& response) {
        const std::filesystem::path file = server.findConfiguration(request.matches[1]);
        sendFile(file.extension() == ".html" ? file : "", "text/html; charset=utf-8", response);
    });
    // Names of folders hold no dots, so that no path leads out of the content.
    server.get("content", R"(/content/((?:[\w-]+/)*[\w.-]+))", [&server](const Request& request, Response& response) {
        sendFile(server.content() / request.matches[1].str(), "application/octet-stream", response);
    });
}

} // namespace server
