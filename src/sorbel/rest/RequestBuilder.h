#pragma once

#include "platform/core/Value.h"
#include "platform/http/HttpRequest.h"
#include "sorbel/rest/RESTServiceModel.h"

namespace sorbel {

/// Values that requests take by themselves, such as those of the session.
struct RequestDataSource {
    /// As the endpoints' variables call it.
    std::string name;
    std::shared_ptr<const Record> values;
};

/// The request for an endpoint. A value that the caller gives goes before one from a source. None, and a line in the
/// log, when a value is missing that the endpoint needs.
std::optional<HttpRequest> buildRequest(const RESTServiceEndpoint& endpoint, const Record& data,
                                        const std::vector<RequestDataSource>& sources);

} // namespace sorbel
