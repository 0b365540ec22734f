#pragma once

#include "platform/http/HttpTransport.h"

namespace brisnel {

/// Asks what somebody is called at Facebook.
class FacebookDataFetcher : public Described<FacebookDataFetcher, Object> {
public:
    /// Calls back with the first name, which can be empty; never when it can't be had.
    FacebookDataFetcher(std::string address, Callback<void(const std::string& firstName)> onSuccess);

protected:
    void onCreated() override { _transport->start({_address}); }

private:
    void read();

    std::string _address;
    Callback<void(const std::string&)> _onSuccess;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
};

} // namespace brisnel
