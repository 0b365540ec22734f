#pragma once

#include <httplib.h>

#include <atomic>
#include <chrono>
#include <future>
#include <thread>
#include <vector>

namespace server {

/// The library's server, for clients that say what they want briefly and at once, as the game does. Whoever takes too
/// long over a request, never ends it, or doesn't read the answer, loses the connection. Each connection has a thread,
/// so nobody waits for others, and one that the system refuses is not the end of the next.
class LimitedHttpServer : public httplib::Server {
public:
    ~LimitedHttpServer() override { end(); }

    /// Answers at the port that it is bound to.
    void begin();
    void end();

    std::chrono::milliseconds longestRequest{5000};

private:
    void takeConnections();
    void answerOn(socket_t connection);
    bool process_and_close_socket(socket_t socket) override;
    /// Whether another request comes on a connection that was kept open.
    bool awaitRequest(socket_t socket) const;

    std::atomic<bool> _isEnding = false;
    std::vector<std::future<void>> _connections;
    std::thread _listening;
};

} // namespace server
