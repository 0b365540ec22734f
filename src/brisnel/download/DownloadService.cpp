/*
 * Runs each download on a transport of its own and turns the transport's signals into the caller's
 * callbacks and downloadSignal. The status arrives with ended and is kept in a number that
 * completed and failed share, so ended has to come before completed: a status still at 0 counts as
 * a failure.
 */
#include "brisnel/download/DownloadService.h"

namespace brisnel {

using platform::files::Path;
using Type = DownloadReport::Type;

/// The one status whose answer is the file.
constexpr int okStatus = 200;

void DownloadService::download(const std::string& url, const Path& targetFile, Success onSuccess, Failure onFailure) {
    const auto transport = _transports.emplace_back(create<HttpTransport>());
    const auto status = std::make_shared<int>();
    // Holds the bare pointer just to find the entry again. A shared pointer here would sit in the
    // transport's own signals and keep it alive for good.
    const auto fail = [this, transport = transport.get(), targetFile, onFailure, status](const std::string& reason) {
        std::erase_if(_transports, [&](const auto& known) { return known.get() == transport; });
        onFailure(reason, *status);
        downloadSignal.dispatch({.type = Type::FAILED, .file = targetFile, .reason = reason});
    };
    transport->progressed.add([this, targetFile](double loaded, double total) {
        // With 50 of 200 bytes this is 0.25; a total of 0 or less gives 0 instead of a division.
        const double progress = total > 0 ? loaded / total : 0;
        downloadSignal.dispatch(
            {.type = Type::PROGRESS, .file = targetFile, .progress = progress, .bytesTotal = total});
    });
    transport->ended.add([status](int code) { *status = code; });
    transport->failed.add(fail);
    transport->completed.add([this, transport = transport.get(), targetFile, onSuccess, fail, status] {
        if (*status != okStatus)
            return fail("The server answered with the status " + std::to_string(*status));
        try {
            files::write(targetFile, transport->body(), files::Durable::soon);
        } catch (const std::exception& error) {
            return fail(error.what());
        }
        std::erase_if(_transports, [&](const auto& known) { return known.get() == transport; });
        onSuccess(targetFile);
        downloadSignal.dispatch({.type = Type::SUCCESS, .file = targetFile});
    });
    transport->start({url});
}

} // namespace brisnel
