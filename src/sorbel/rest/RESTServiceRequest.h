#pragma once

#include "platform/http/HttpTransport.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/rest/RequestBuilder.h"

#include <functional>
#include <set>

namespace sorbel {

/// One call of an endpoint: the first attempt, and those that follow when it fails and the endpoint allows them.
///
/// Each answer of our servers tells their date. From one that has done so, an answer without it is somebody else's,
/// such as a hotel's login page or a company's proxy. It counts for nothing, and neither does its status.
class RESTServiceRequest : public Described<RESTServiceRequest, Object> {
public:
    /// Takes and notes the addresses of the servers that have told their date.
    RESTServiceRequest(const RESTServiceEndpoint& endpoint, std::shared_ptr<const Record> data,
                       std::vector<RequestDataSource> sources, std::set<std::string>& datedServers);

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
    std::set<std::string>& _datedServers;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
    /// Of the attempt under way.
    Alarm _timeout;
    double _deadline = 0;
    RestAnswer _answer;
    int _failedAttempts = 0;
};

} // namespace sorbel
