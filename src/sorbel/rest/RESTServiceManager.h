#pragma once

#include "sorbel/rest/RESTServiceRequest.h"

namespace sorbel {

/// The client of all servers. Whoever needs one names an endpoint and gives the values that it asks for.
class RESTServiceManager : public Described<RESTServiceManager, Object> {
public:
    using Handler = std::function<void(const RestAnswer&)>;

    explicit RESTServiceManager(RESTServiceModel services) : _services(std::move(services)) {}

    /// Calls back later, and once: with the parsed answer, or with the last failure when the endpoint allows no more
    /// attempts. False when a value is missing that the endpoint needs; then neither is called.
    bool callEndpoint(const std::string& endpointId, std::shared_ptr<const Record> data, Handler onSuccess,
                      Handler onFailure = nullptr, std::vector<RequestDataSource> sources = {});

    const RESTServiceModel& services() const { return _services; }

private:
    RESTServiceModel _services;
    std::set<std::string> _datedServers;
    std::vector<std::shared_ptr<RESTServiceRequest>> _calls;
};

} // namespace sorbel
