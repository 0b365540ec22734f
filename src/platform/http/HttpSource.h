#pragma once

#include "platform/http/HttpRequest.h"
#include "platform/runtime/Loop.h"

#include <curl/curl.h>

#include <chrono>

namespace platform {

class HttpSource;

/// One request under way: what has come of it, and what of that has been told.
struct HttpTransfer {
    HttpTransfer() = default;
    ~HttpTransfer();
    HttpTransfer(const HttpTransfer&) = delete;
    HttpTransfer& operator=(const HttpTransfer&) = delete;

    /// Notes that the other side is there.
    void touch();
    void end(std::string why = {});
    bool isHeldBack() const { return Clock::current().sinceStart() < arrival; }
    /// What a slow network has brought so far of the body.
    std::string_view arrived() const { return std::string_view(body).substr(0, carriedBytes); }
    bool hasAllArrived() const { return hasEnded && arrived().size() == body.size(); }

    /// Has the transport tell what is new.
    Callback<void()> report;
    HttpSource* source = nullptr;
    HttpRequest request;

    bool isOpen = false;
    /// Set with the first bytes of the body, when the headers are final.
    int status = 0;
    HttpFields headers;
    std::string body;
    double total = 0;
    std::size_t carriedBytes = std::string::npos;
    bool hasEnded = false;
    /// Empty when there was an answer.
    std::string failure;

    bool hasReportedOpening = false;
    bool hasReportedStatus = false;
    std::size_t reportedBytes = 0;
    bool hasReportedEnd = false;

    /// Nothing of the answer is told before.
    double arrival = 0;
    /// When the other side last did something: on the game's clock, and really.
    double lastHeard = 0;
    std::chrono::steady_clock::time_point lastReallyHeard;
    curl_off_t sentBytes = 0;

    CURL* handle = nullptr;
    curl_slist* headerList = nullptr;
    char error[CURL_ERROR_SIZE] = {};
};

/// One as players have it in a train or a cellar.
struct SlowNetwork {
    /// For all transfers together.
    double bytesPerMs;
    /// From a request to the beginning of its answer.
    double delayMs;
    /// How often all connections break at once, in the middle of whatever they bring.
    double msBetweenBreaks;
};

/// Brings in what the network does, for all transports of one loop.
class HttpSource : public LoopSource {
public:
    HttpSource();
    ~HttpSource() override;

    void start(const std::shared_ptr<HttpTransfer>& transfer);
    void stop(HttpTransfer& transfer);

    void poll() override;
    /// A stepped clock waits for a transfer while the other side is heard. When that falls silent, time goes on.
    bool isBusy() const override;
    bool wait(double ms) override;
    void wake() override { curl_multi_wakeup(_multi); }

    /// Has all answers come over such a network from now on, also with a stepped clock; none ends that.
    void simulate(const std::optional<SlowNetwork>& network);

private:
    void endCompleted();
    void endSilent();
    void carry();
    void breakAll();

    CURLM* _multi;
    std::optional<SlowNetwork> _network;
    double _lastCarried = 0;
    double _nextBreak = 0;
    std::vector<std::shared_ptr<HttpTransfer>> _transfers;
};

} // namespace platform
