#include "sorbel/rest/RESTServiceRequest.h"

#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "sorbel/core/ServerTime.h"

#include <strings.h>

#include <algorithm>

namespace sorbel {
namespace {

// Neither the filled address nor a value or body gets into the log, since they carry tokens and secrets.
constexpr double retryDelayMs = 2000;
constexpr int longestDelayAttempt = 10;

constexpr const char* dateHeader = "x-sorbel-date";

} // namespace

RESTServiceRequest::RESTServiceRequest(const RESTServiceEndpoint& endpoint, std::shared_ptr<const Record> data,
                                       std::vector<RequestDataSource> sources, std::set<std::string>& datedServers)
    : _endpoint(endpoint), _data(std::move(data)), _sources(std::move(sources)), _datedServers(datedServers) {
    _transport->responded.add(bound<&RESTServiceRequest::onResponded>(this));
    _transport->completed.add(bound<&RESTServiceRequest::onCompleted>(this));
    _transport->failed.add(bound<&RESTServiceRequest::fail>(this));
}

bool RESTServiceRequest::send() {
    // Anew for each attempt, because the sources may know better by now.
    const auto request = buildRequest(_endpoint, *_data, _sources);
    if (!request)
        return false;
    logDebug("onServiceCallStart: id={} url={}", _endpoint.id, _endpoint.url());
    _answer = {};
    _transport->start(*request);
    const double longestMs = _endpoint.timeout * 1000.0;
    _deadline = Clock::current().sinceStart() + longestMs;
    _timeout.set(longestMs, bound<&RESTServiceRequest::onTimedOut>(this));
    return true;
}

void RESTServiceRequest::onResponded(int status, const HttpFields& headers) {
    // The device has slept meanwhile. What the server said before tells an old date, and maybe of an old session.
    if (Clock::current().sinceStart() > _deadline)
        return onTimedOut();
    const auto date = std::ranges::find_if(
        headers, [](const auto& header) { return strcasecmp(header.first.c_str(), dateHeader) == 0; });
    if (date != headers.end()) {
        _datedServers.insert(_endpoint.serverUrl);
        // Spelled otherwise, it has been through other hands, and may be old.
        if (date->first == dateHeader)
            ServerTime::instance().setTime(date->second);
    } else if (_datedServers.contains(_endpoint.serverUrl)) {
        _transport->close();
        fail("Somebody else has answered in the server's place");
        return;
    }
    _answer.status = status;
}

void RESTServiceRequest::onCompleted() {
    _answer.body = _transport->takeBody();
    try {
        _endpoint.parser.parse(_answer);
    } catch (const std::exception& error) {
        fail(error.what());
        return;
    }
    _timeout.stop();
    logDebug("onServiceCallComplete: id={} status={}", _endpoint.id, _answer.status);
    onEnded(_answer);
}

void RESTServiceRequest::onTimedOut() {
    _transport->close();
    fail("The server took too long");
}

void RESTServiceRequest::fail(const std::string& reason) {
    _timeout.stop();
    logWarn("onServiceCallError: id={} url={} message={}", _endpoint.id, _endpoint.url(), reason);
    if (_endpoint.isRetried && _failedAttempts < _endpoint.retryCount) {
        const int attempt = std::min(++_failedAttempts, longestDelayAttempt);
        after(retryDelayMs * attempt, bound<&RESTServiceRequest::sendAgain>(this));
        return;
    }
    _answer.failure = reason;
    // It can tell more, such as whether an update is required.
    if (_answer.body.empty())
        _answer.body = _transport->takeBody();
    onEnded(_answer);
}

void RESTServiceRequest::sendAgain() {
    if (send())
        return;
    _answer = {.failure = "A value for the request is gone"};
    onEnded(_answer);
}

} // namespace sorbel
