#pragma once

#include <httplib.h>

#include <chrono>

namespace server {

/// The library's server, for clients that say what they want briefly and at once, as the game does. Whoever takes too
/// long over a request, or never ends it, loses the connection. Meanwhile nobody else waits for it.
class LimitedHttpServer : public httplib::Server {
public:
    LimitedHttpServer();

    std::chrono::milliseconds longestRequest{5000};

private:
    bool process_and_close_socket(socket_t socket) override;
    /// Whether another request comes on a connection that was kept open.
    bool awaitRequest(socket_t socket) const;
};

} // namespace server
