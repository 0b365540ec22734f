#pragma once

#include "platform/http/HttpTransport.h"
#include "platform/runtime/Timer.h"
#include "sorbel/rest/RequestBuilder.h"

#include <functional>

namespace sorbel {

/// One call of an endpoint: the first attempt, and those that follow when it fails and the endpoint allows them.
class RESTServiceRequest : public Described<RESTServiceRequest, Object> {
public:
    RESTServiceRequest(const RESTServiceEndpoint& endpoint, std::shared_ptr<const Record> data,
                       std::vector<RequestDataSource> sources);

    /// False when a value is missing that the endpoint needs. Then nothing is sent.
    bool send();

    /// Called once, after the last attempt.
    std::function<void(const RestAnswer&)> onEnded;

private:
    void onResponded(int status, const HttpFields& headers);
    void onCompleted();
    void onTimedOut();
    /// Goes on to the next attempt, or ends the call.
    void fail(const std::string& reason);
    void sendAgain();

    const RESTServiceEndpoint& _endpoint;
    std::shared_ptr<const Record> _data;
    std::vector<RequestDataSource> _sources;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
    /// Of the attempt under way.
    std::shared_ptr<Timer> _timeout;
    RestAnswer _answer;
    int _failedAttempts = 0;
};

} // namespace sorbel
