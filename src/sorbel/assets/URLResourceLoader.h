#pragma once

#include "platform/http/HttpTransport.h"
#include "platform/runtime/Timer.h"
#include "sorbel/assets/ResourceLoader.h"

namespace sorbel {

/// Fetches an asset from an address: of the network, or "app:/…" for a file of the application.
class URLResourceLoader : public platform::Described<URLResourceLoader, ResourceLoader> {
public:
    static constexpr double defaultTimeout = 10'000;

    /// The load fails when the server, once reached, sends nothing for so many milliseconds.
    explicit URLResourceLoader(std::string url, double timeout = defaultTimeout);

    void load() override;
    void stop() override;

private:
    void restartClock();
    void onFetched();
    void onSilence();
    void fail();

    std::string _url;
    std::shared_ptr<platform::HttpTransport> _transport = platform::create<platform::HttpTransport>();
    std::shared_ptr<platform::Timer> _silence;
};

} // namespace sorbel
