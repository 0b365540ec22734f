#pragma once

#include "platform/http/HttpTransport.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/assets/ResourceLoader.h"

#include <limits>

namespace sorbel {

/// Fetches an asset from an address: of the network, or "app:/…" for a file of the application.
class URLResourceLoader : public Described<URLResourceLoader, ResourceLoader> {
public:
    static constexpr double defaultTimeout = 10'000;

    static constexpr double anySize = std::numeric_limits<double>::infinity();

    /// The load fails when the server, once reached, sends nothing for so many milliseconds, or more than so many
    /// bytes.
    explicit URLResourceLoader(std::string url, double timeout = defaultTimeout, double mostBytes = anySize);

    void load() override { _transport->start({_url}); }
    void stop() override;

private:
    void restartClock();
    void onProgressed(double bytes, double total);
    void onFetched();
    void onSilence();
    void fail();

    std::string _url;
    double _timeout;
    double _mostBytes;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
    Alarm _silence;
};

} // namespace sorbel
