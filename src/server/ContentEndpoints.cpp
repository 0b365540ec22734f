#include "server/Endpoints.h"

#include <fmt/format.h>

#include <fstream>
#include <regex>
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

/// What the game tells us of a player, and what that looks like. Anybody can make a link to our page, and would have it
/// say something else.
constexpr std::pair<const char*, const char*> playerDetails[]{
    {"orxId", "[0-9a-f]+"}, {"platform", "[A-Z_]+"}, {"locale", "[A-Z_]+"}, {"device", "[A-Za-z ]+_[\\w.,+ -]+"}};

/// Tells players in their language how to write to us, with what we have to know of them.
void sendSupportTicket(const Server& server, const Request& request, Response& response) {
    // A locale begins with the language, as in "SPA_CO".
    std::string page = server.readConfiguration("support-" + request.get_param_value("locale").substr(0, 3));
    if (page.empty())
        page = server.readConfiguration("support-ENG");
    std::string details;
    constexpr std::size_t longest = 60;
    for (const auto& [name, pattern] : playerDetails)
        if (const std::string value = request.get_param_value(name);
            value.size() <= longest && std::regex_match(value, std::regex(pattern)))
            details += fmt::format("<li>{}: {}</li>", name, value);
    constexpr std::string_view place = "%details%";
    if (const std::size_t begin = page.find(place); begin != std::string::npos)
        page.replace(begin, place.size(), details);
    response.set_content(page, "text/html; charset=utf-8");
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
            entries[servedHere] = {{"server-url", servedHere}};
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
    server.get("support_ticket", "/web/customer-service/support-ticket",
               [&server](const Request& request, Response& response) { sendSupportTicket(server, request, response); });
    // Others know the pictures of stories by their names alone.
    server.get("image", R"(/content/images/([\w-]+)\.png)", [&server](const Request& request, Response& response) {
        sendFile(server.findConfiguration(request.matches[1]), "image/png", response);
    });
    // Names of folders hold no dots, so that no path leads out of the content.
    server.get("content", R"(/content/((?:[\w-]+/)*[\w.-]+))", [&server](const Request& request, Response& response) {
        const std::filesystem::path file = server.content() / request.matches[1].str();
        sendFile(file == server.findConfiguration(servedHere) ? "" : file, "application/octet-stream", response);
    });
}

} // namespace server
