#pragma once

#include "platform/http/HttpTransport.h"
#include "platform/runtime/Wish.h"

namespace brisnel {

/// Asks what somebody is called at Facebook.
class FacebookDataFetcher : public Described<FacebookDataFetcher, Object> {
public:
    /// Calls back with the first name, which can be empty, as soon as it can be had.
    FacebookDataFetcher(std::string address, Callback<void(const std::string& firstName)> onSuccess);

protected:
    void onCreated() override { _name->begin(); }

private:
    void read();
    void fail(const std::string& why);

    std::string _address;
    Callback<void(const std::string&)> _onSuccess;
    std::shared_ptr<HttpTransport> _transport = create<HttpTransport>();
    const std::shared_ptr<Wish> _name = create<Wish>(bound(this, [this] { _transport->start({_address}); }));
};

/// A name as it is shown where there is little room: a long one is cut. Empty for one that the game has no letters for.
std::string nameInRow(const std::string& name);

} // namespace brisnel
