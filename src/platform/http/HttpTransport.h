#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"
#include "platform/http/HttpRequest.h"

namespace platform {

struct HttpTransfer;

/// Fetches one address after another. Of each transfer it raises, in this order and never inside start(): opened,
/// responded, progressed as often as bytes come in, ended, and then either completed or failed.
///
/// Whoever starts a transfer has to hold the transport; without it the transfer is over.
class HttpTransport : public Described<HttpTransport, Object> {
public:
    HttpTransport() = default;
    ~HttpTransport() override { close(); }

    /// Begins a transfer, in place of one that is still under way.
    void start(const HttpRequest& request);
    /// Ends the transfer. Nothing more is heard of it.
    void close();
    bool isRunning() const { return _transfer != nullptr; }

    /// The connection stands.
    Signal<> opened;
    /// The status and the headers, before the body.
    Signal<int, const HttpFields&> responded;
    /// The bytes that are there, and how many there will be; 0 when the server doesn't say.
    Signal<double, double> progressed;
    /// The status; 0 when there was no answer. The body is complete.
    Signal<int> ended;
    Signal<> completed;
    /// Why there is no good answer: no connection, nothing heard for 30 seconds, or a status of 400 and more.
    Signal<const std::string&> failed;

    /// The bytes of the last answer, also of one that failed, until the next start.
    const std::string& body() const { return _body; }
    /// Those of the answer that are there by now.
    std::string_view received() const;
    std::string takeBody() { return std::exchange(_body, {}); }

private:
    /// Raises what has happened since it was last called.
    void report();
    bool reportNext();

    std::shared_ptr<HttpTransfer> _transfer;
    std::string _body;
};

} // namespace platform
