/*
 * Finds the endpoint, sends a request to it, and holds that request in a list until it has ended
 * and one of the two handlers is due.
 */
#include "sorbel/rest/RESTServiceManager.h"

#include "platform/runtime/Error.h"

namespace sorbel {

bool RESTServiceManager::callEndpoint(const std::string& endpointId, std::shared_ptr<const Record> data,
                                      Handler onSuccess, Handler onFailure, std::vector<RequestDataSource> sources) {
    const RESTServiceEndpoint* endpoint = _services.endpoint(endpointId);
    // An unknown id throws, unlike a missing value, which only gives false.
    if (!endpoint)
        throw Error("RESTServiceRequest endpoint cannot be null");
    const auto call =
        create<RESTServiceRequest>(*endpoint, data ? std::move(data) : record(), std::move(sources), _datedServers);
    if (!call->send())
        return false;
    // Set after send has returned, so a request must not end within send. The pointer is raw
    // because a shared one would make the request own itself.
    call->onEnded = [this, call = call.get(), onSuccess = std::move(onSuccess),
                     onFailure = std::move(onFailure)](const RestAnswer& answer) {
        std::erase_if(_calls, [&](const auto& known) { return known.get() == call; });
        if (const Handler& handler = answer.isSuccess() ? onSuccess : onFailure)
            handler(answer);
    };
    _calls.push_back(call);
    return true;
}

} // namespace sorbel
