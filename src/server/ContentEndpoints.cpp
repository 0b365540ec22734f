#include "server/Endpoints.h"

#include <fmt/format.h>

#include <fstream>
#include <regex>
#include <string>

namespace server {

namespace {

/// As far as the release has it.
void send(const Release::File* file, const char* type, Response& response) {
    if (file)
        response.set_content(file->bytes, type);
    else
        response.status = 404;
}

/// A page in a language, as "help-de" is; the English one when there is none.
const Release::File* findPage(const Release& release, const std::string& name, const char* english = "en") {
    const Release::File* const translated = release.find(name);
    return translated ? translated : release.find(name.substr(0, name.rfind('-') + 1) + english);
}

/// The page of a link. Older ones name no language, such as "welcome" and "1001": then it is the reader's, or English.
const Release::File* findLinked(const Release& release, const Request& request) {
    const std::string name = request.matches[1], language = request.get_header_value("Accept-Language").substr(0, 2);
    for (const std::string& page : {name, name + '-' + language, language + '-' + name, "en-" + name})
        if (const Release::File* const file = findPage(release, page))
            return file;
    return nullptr;
}

/// What the game tells us of a player, and what that looks like. Anybody can make a link to our page, and would have it
/// say something else.
constexpr std::pair<const char*, const char*> playerDetails[]{
    {"orxId", "[0-9a-f]+"}, {"platform", "[A-Z_]+"}, {"locale", "[A-Z_]+"}, {"device", "[A-Za-z ]+_[\\w.,+ -]+"}};

/// Tells players in their language how to write to us, with what we have to know of them.
void sendSupportTicket(const Release& release, const Request& request, Response& response) {
    // A locale begins with the language, as in "SPA_CO".
    const Release::File* const file =
        findPage(release, "support-" + request.get_param_value("locale").substr(0, 3), "ENG");
    std::string page = file ? file->bytes : "";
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

/// Sends any file of any release, since games go on with the one that they have begun with.
void sendContent(const std::filesystem::path& file, Response& response) {
    std::ifstream stream(file, std::ios::binary);
    if (!is_regular_file(file) || !stream || file.filename().string().starts_with(servedHere))
        response.status = 404;
    else
        response.set_content(std::string(std::istreambuf_iterator<char>(stream), {}), "application/octet-stream");
}

} // namespace

void addContentEndpoints(Server& server) {
    const auto fromRelease = [&server](auto handler) {
        return [&server, handler](const Request& request, Response& response) {
            handler(*server.releases().current(), request, response);
        };
    };
    server.get("dlc_index", "/rest/dlc_index",
               fromRelease([](const Release& release, const Request&, Response& response) {
                   sendJson({{"DlcIndex", nlohmann::json::parse(release.index)["DlcIndex"]}}, response);
               }));
    server.get("config_index", "/rest/config_index",
               fromRelease([](const Release& release, const Request& request, Response& response) {
                   // Then the game asks whether it has to be updated, before it needs anything that it can't read.
                   if (isTooOld(request)) {
                       response.status = 404;
                       return;
                   }
                   nlohmann::json entries = nlohmann::json::parse(release.index)["configuration-index"];
                   if (entries.contains(servedHere))
                       entries[servedHere] = {{"server-url", servedHere}};
                   sendJson({{"configuration-index", entries}}, response);
               }));
    server.get("get_configuration", "/rest/config/resource",
               server.forPlayer([](State& state, const std::string&, const Request& request, Response& response) {
                   send(state.release->find(request.get_param_value("resource")), "application/x-protobuf", response);
               }));
    server.get("page", R"(/pages/([\w-]+))",
               fromRelease([](const Release& release, const Request& request, Response& response) {
                   const Release::File* const file = findLinked(release, request);
                   send(file && file->path.extension() == ".html" ? file : nullptr, "text/html; charset=utf-8",
                        response);
               }));
    server.get("support_ticket", "/web/customer-service/support-ticket", fromRelease(sendSupportTicket));
    // Others know the pictures of stories by their names alone.
    server.get("image", R"(/content/images/([\w-]+)\.png)",
               fromRelease([](const Release& release, const Request& request, Response& response) {
                   send(release.find(request.matches[1]), "image/png", response);
               }));
    // Names of folders hold no dots, so that no path leads out of the content.
    server.get("content", R"(/content/((?:[\w-]+/)*[\w.-]+))", [&server](const Request& request, Response& response) {
        sendContent(server.releases().folder() / request.matches[1].str(), response);
    });
}

} // namespace server
