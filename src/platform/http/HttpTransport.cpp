/*
 * Turns the state that a source gathers in a transfer into signals. start() hands a new transfer
 * to the loop's HttpSource, and its report callback leads to report(), which raises one signal
 * after another until nothing is left to tell. What listeners have heard is kept in the transfer
 * itself, so a new transfer begins with nothing told.
 */
#include "platform/http/HttpTransport.h"

#include "platform/http/HttpSource.h"

#include <fmt/format.h>

namespace platform {

constexpr int firstErrorStatus = 400;

void HttpTransport::start(const HttpRequest& request) {
    close();
    _body.clear();
    _transfer = std::make_shared<HttpTransfer>();
    _transfer->report = bound<&HttpTransport::report>(this);
    _transfer->request = request;
    Loop::current().source<HttpSource>().start(_transfer);
}

void HttpTransport::close() {
    if (const auto transfer = std::exchange(_transfer, nullptr); transfer && transfer->source)
        transfer->source->stop(*transfer);
}

std::string_view HttpTransport::received() const {
    return _transfer && !_transfer->hasReportedEnd ? _transfer->arrived() : _body;
}

void HttpTransport::report() {
    // A listener may have closed this transfer or begun another one, of which there is nothing to tell yet.
    while (_transfer && reportNext()) {
    }
}

bool HttpTransport::reportNext() {
    // Keeps the transfer alive while listeners run, as one of them may call close() or start() and
    // so drop _transfer.
    const auto transfer = _transfer;
    if (transfer->isOpen && !std::exchange(transfer->hasReportedOpening, true)) {
        opened.dispatch();
    } else if (transfer->status != 0 && !std::exchange(transfer->hasReportedStatus, true)) {
        responded.dispatch(transfer->status, transfer->headers);
    } else if (transfer->reportedBytes < transfer->arrived().size()) {
        // Bytes that came in several pieces are told at once: after 100, with 350 there now,
        // listeners get a single 350.
        transfer->reportedBytes = transfer->arrived().size();
        progressed.dispatch(static_cast<double>(transfer->reportedBytes), transfer->total);
    } else if (transfer->hasAllArrived() && !std::exchange(transfer->hasReportedEnd, true)) {
        // Moved before ended is raised, so its listeners already find the answer in body(). The
        // flag set just above makes received() read _body, too.
        _body = std::move(transfer->body);
        transfer->body.clear();
        ended.dispatch(transfer->status);
    } else if (transfer->hasReportedEnd) {
        // Comes before the last signal, so that its listeners see isRunning() as false and can
        // start the next transfer, which a later close() would end.
        close();
        if (transfer->failure.empty() && transfer->status >= firstErrorStatus)
            transfer->failure = fmt::format("The server answered with the status {}", transfer->status);
        if (transfer->failure.empty())
            completed.dispatch();
        else
            failed.dispatch(transfer->failure);
    } else {
        return false;
    }
    return true;
}

} // namespace platform
