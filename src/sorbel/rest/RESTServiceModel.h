#pragma once

#include "platform/core/Find.h"
#include "sorbel/rest/RestAnswer.h"

#include <pugixml.hpp>

#include <map>
#include <string>
#include <vector>

namespace sorbel {

/// A value that goes with the requests of an endpoint.
struct RequestVariable {
    /// The name that callers give the value by.
    std::string name;
    /// The name that it is sent by, or that it stands in for in the path.
    std::string mappedName;
    bool isOptional;
    /// The data source that knows the value; empty when only callers do.
    std::string source;
    bool isInPath;
    bool isHeader;
};

/// An address of a server, and how it is called.
struct RESTServiceEndpoint {
    std::string id;
    std::string serverUrl;
    /// Below the server's address, with the names of the variables that stand in it.
    std::string path;
    /// As it is sent.
    std::string method;
    bool isRetried;
    int retryCount;
    /// In seconds.
    int timeout;
    /// The sent name of the variable that is the whole body of a POST; empty when the variables are a form.
    std::string payloadVar;
    std::string payloadType;
    ResponseParser parser;
    std::vector<RequestVariable> variables;

    /// The address without any values in it, as it may be logged.
    std::string url() const;
};

/// The endpoints that "config/rest_config.xml" describes.
class RESTServiceModel {
public:
    /// Throws when the description makes no sense.
    explicit RESTServiceModel(pugi::xml_node rest);

    /// None when there is no endpoint of that id.
    const RESTServiceEndpoint* endpoint(const std::string& id) const { return findIn(_endpoints, id); }
    /// The address of the game server, which also has web pages; empty when the environment has none.
    const std::string& gameServerUrl() const { return _gameServerUrl; }

private:
    std::map<std::string, RESTServiceEndpoint> _endpoints;
    std::string _gameServerUrl;
};

} // namespace sorbel
