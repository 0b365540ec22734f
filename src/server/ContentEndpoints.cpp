#include "server/Endpoints.h"
#include "server/Server.h"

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

} // namespace

void addContentEndpoints(Server& server) {
    for (const std::string index : {"dlc_index", "config_index"}) {
        server.get(index, "/rest/" + index, [&server, index](const Request&, Response& response) {
            sendFile(server.content() / (index + ".json"), "application/json", response);
        });
    }
    // Names of folders hold no dots, so that no path leads out of the content.
    server.get("content", R"(/content/((?:[\w-]+/)*[\w.-]+))", [&server](const Request& request, Response& response) {
        sendFile(server.content() / request.matches[1].str(), "application/octet-stream", response);
    });
}

} // namespace server
