/*
 * Loads an asset through an HttpTransport and watches for silence and excess size. The alarm is
 * first set when the connection opens, and again with each progress. Every failure passes through
 * fail(), which stops the alarm before it tells the listener.
 */
#include "sorbel/assets/URLResourceLoader.h"

#include "platform/core/Log.h"

#include <algorithm>

namespace sorbel {
URLResourceLoader::URLResourceLoader(std::string url, double timeout, double mostBytes)
    : _url(std::move(url)), _timeout(timeout), _mostBytes(mostBytes) {
    _transport->opened.add(bound<&URLResourceLoader::restartClock>(this));
    _transport->progressed.add(bound<&URLResourceLoader::onProgressed>(this));
    _transport->completed.add(bound<&URLResourceLoader::onFetched>(this));
    _transport->failed.add(bound<&URLResourceLoader::fail>(this));
}

void URLResourceLoader::stop() {
    _silence.stop();
    _transport->close();
}

void URLResourceLoader::restartClock() {
    _silence.set(_timeout, bound<&URLResourceLoader::onSilence>(this));
}

void URLResourceLoader::onProgressed(double bytes, double total) {
    restartClock();
    // The announced total counts as well: with a limit of 1000, a total of 5000 ends the load
    // after the first few bytes.
    if (std::max(bytes, total) <= _mostBytes)
        return;
    _transport->close();
    fail();
}

void URLResourceLoader::onFetched() {
    _silence.stop();
    // The function owns the body and returns a copy, so it can be called repeatedly.
    onCompleted([body = _transport->takeBody()] { return body; });
}

void URLResourceLoader::onSilence() {
    logWarn("Timeout!");
    _transport->close();
    onTimedOut();
    // Whoever heard that may have begun another load.
    if (!_transport->isRunning())
        fail();
}

void URLResourceLoader::fail() {
    _silence.stop();
    logWarn("Problem loading : {}", _url);
    onFailed();
}

} // namespace sorbel
