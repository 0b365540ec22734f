/*
 * Reads the endpoints of one environment from an XML tree into a map by id. The servers are read
 * first, because each endpoint takes its address from them; its variables are then gathered from
 * its own list and, if it asks for them, from the common one. An endpoint without a url ends the
 * whole construction with an error, while a repeated id is only logged.
 */
#include "sorbel/rest/RESTServiceModel.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Error.h"
#include "sorbel/core/TextUtils.h"
#include "sorbel/core/XmlUtils.h"

#include <algorithm>

namespace sorbel {
namespace {

constexpr int defaultTimeout = 10;

/// The addresses of the environment's servers by their ids.
using Servers = std::map<std::string, std::string>;

Servers readServers(pugi::xml_node rest) {
    // The endpoints element names the environment that is used. When no environment has that id,
    // the node found is null and has no children, so there are no servers.
    const std::string wanted = rest.child("endpoints").attribute("env").value();
    const pugi::xml_node environment = rest.child("environments").find_child([&](pugi::xml_node env) {
        return env.attribute("id").value() == wanted;
    });
    Servers servers;
    // Of two servers with the same id, the later one stays.
    for (const pugi::xml_node server : environment.children("server"))
        servers[server.attribute("id").value()] = server.attribute("url").value();
    return servers;
}

RequestVariable readVariable(pugi::xml_node element) {
    const std::string name = element.attribute("id").value();
    const std::string mappedName = element.attribute("maps_to").value();
    // A variable with the id "lang" and no maps_to is sent as "lang"; with maps_to="l" callers
    // still give it as "lang", but it is sent as "l".
    return {.name = name,
            .mappedName = mappedName.empty() ? name : mappedName,
            .isOptional = parseBooleanAttribute(element, "optional"),
            .source = element.attribute("source").value(),
            .isInPath = parseBooleanAttribute(element, "map_var_to_url"),
            .isHeader = parseBooleanAttribute(element, "http_header_var")};
}

/// The first variable of a name stays.
void addVariables(std::vector<RequestVariable>& variables, pugi::xml_node list) {
    for (const pugi::xml_node element : list.children("request_var")) {
        RequestVariable added = readVariable(element);
        // Compared by the callers' name, not the sent one, so two variables with different ids can
        // share a mappedName.
        if (std::none_of(variables.begin(), variables.end(),
                         [&](const auto& known) { return known.name == added.name; }))
            variables.push_back(std::move(added));
    }
}

RESTServiceEndpoint readEndpoint(pugi::xml_node element, const Servers& servers, pugi::xml_node commonVariables) {
    const std::string id = element.attribute("id").value();
    // Asks whether the attribute is there, not whether it has a value: url="" passes and leaves
    // the path empty.
    if (!element.attribute("url"))
        throw Error("The endpoint " + id + " has no url");
    RESTServiceEndpoint endpoint{
        .id = id,
        .serverUrl = valueIn(servers, element.attribute("server").value()),
        .path = element.attribute("url").value(),
        .method = element.attribute("method").as_string("GET"),
        .isRetried = parseBooleanAttribute(element, "retry"),
        .retryCount = parseIntAttribute(element, "retryCount"),
        .timeout = parseIntAttribute(element, "timeout", defaultTimeout),
        .payloadVar = element.attribute("payload").value(),
        .payloadType = element.attribute("payloadType").value(),
        .parser = ResponseParser(element.child("parser").attribute("responseParserClass").value(),
                                 element.child("parser").attribute("responseTypeClass").value()),
        .variables = {},
    };
    // The common variables go in first and so win over the endpoint's own. If both lists have
    // "token", optional only in the common one, it is optional here.
    if (parseBooleanAttribute(element, "use_common_vars"))
        addVariables(endpoint.variables, commonVariables);
    addVariables(endpoint.variables, element.child("request_vars"));
    return endpoint;
}

} // namespace

std::string RESTServiceEndpoint::url() const {
    return joinPath(serverUrl, path);
}

RESTServiceModel::RESTServiceModel(pugi::xml_node rest) {
    const Servers servers = readServers(rest);
    _gameServerUrl = valueIn(servers, "");
    for (const pugi::xml_node element : rest.child("endpoints").children("endpoint")) {
        RESTServiceEndpoint endpoint = readEndpoint(element, servers, rest.child("common_request_vars"));
        // The id is copied beforehand, since the endpoint is moved in the same call and the log
        // still needs it. With a repeated id, the endpoint read first stays.
        if (const std::string id = endpoint.id; !_endpoints.try_emplace(id, std::move(endpoint)).second)
            logError("configure: Error setting endpoint: {}", id);
    }
}

} // namespace sorbel
