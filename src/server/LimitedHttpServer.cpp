#include "server/LimitedHttpServer.h"

#include <poll.h>

#include <algorithm>
#include <cstdio>
#include <functional>

namespace server {

namespace {

using Clock = std::chrono::steady_clock;

/// What a client sends as one request, and its answer. It breaks off beyond the limits.
class RequestStream : public httplib::Stream {
public:
    RequestStream(httplib::Stream& connection, std::chrono::milliseconds longest, const std::atomic<bool>& isEnding)
        : _connection(connection), _end(Clock::now() + longest), _isEnding(isEnding) {}

    ssize_t read(char* data, size_t size) override {
        constexpr std::size_t most = 8 << 20;
        const ssize_t length = _connection.read(data, size);
        _received += static_cast<std::size_t>(std::max<ssize_t>(length, 0));
        return _received > most || Clock::now() > _end ? -1 : length;
    }
    /// An end of the server doesn't wait for those who read slowly.
    ssize_t write(const char* data, size_t size) override {
        const ssize_t length = _connection.write(data, size);
        return length < static_cast<ssize_t>(size) && _isEnding ? -1 : length;
    }
    bool is_readable() const override { return _connection.is_readable(); }
    bool is_writable() const override { return _connection.is_writable(); }
    void get_remote_ip_and_port(std::string& ip, int& port) const override {
        _connection.get_remote_ip_and_port(ip, port);
    }
    void get_local_ip_and_port(std::string& ip, int& port) const override {
        _connection.get_local_ip_and_port(ip, port);
    }
    socket_t socket() const override { return _connection.socket(); }

private:
    httplib::Stream& _connection;
    const Clock::time_point _end;
    const std::atomic<bool>& _isEnding;
    std::size_t _received = 0;
};

/// Has the library hand over the request as it came, and send its answer whole.
void keepPlain(httplib::Request& request) {
    // A small body can unpack to more than there is memory. Nobody here sends packed ones.
    request.headers.erase("Content-Encoding");
    // Of forms, it takes 8 kB at the most, and the receipts of stores are longer.
    request.headers.erase("Content-Type");
    // Whose download was broken off asks for the rest. Nobody asks for several parts at once, and a thousand times the
    // whole is more than there is memory, too.
    if (request.ranges.size() > 1)
        request.ranges.clear();
}

/// Answers a request by the library's own function. A newer one is told the addresses, too, which nobody here reads.
template <class... Parameters>
bool process(httplib::Server& server, bool (httplib::Server::*answer)(Parameters...), httplib::Stream& request,
             bool isLast, bool& isOver) {
    constexpr bool takesAddresses = sizeof...(Parameters) > 4;
    if constexpr (takesAddresses)
        return (server.*answer)(request, "", 0, "", 0, isLast, isOver, keepPlain);
    else
        return (server.*answer)(request, isLast, isOver, keepPlain);
}

} // namespace

void LimitedHttpServer::begin() {
    _listening = std::thread([this] { takeConnections(); });
}

void LimitedHttpServer::end() {
    if (!_listening.joinable())
        return;
    _isEnding = true;
    shutdown(svr_sock_, SHUT_RDWR);
    _listening.join();
    _connections.clear();
    close(svr_sock_.exchange(INVALID_SOCKET));
}

void LimitedHttpServer::takeConnections() {
    constexpr std::chrono::milliseconds moment{20};
    while (!_isEnding) {
        const socket_t connection = accept(svr_sock_, nullptr, nullptr);
        if (connection != INVALID_SOCKET)
            answerOn(connection);
        else if (!_isEnding)
            std::this_thread::sleep_for(moment);
    }
}

/// Without memory or a thread for it, the client has to come again.
void LimitedHttpServer::answerOn(socket_t connection) {
    // Otherwise a large answer waits for ever in the system for a client that doesn't read.
    const timeval patience{.tv_sec = write_timeout_sec_, .tv_usec = write_timeout_usec_};
    setsockopt(connection, SOL_SOCKET, SO_SNDTIMEO, &patience, sizeof patience);
    std::erase_if(_connections, [](const std::future<void>& other) {
        return other.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    try {
        _connections.reserve(_connections.size() + 1);
        _connections.push_back(
            std::async(std::launch::async, [this, connection] { process_and_close_socket(connection); }));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brisnel_server: a connection is refused. %s\n", error.what());
        close(connection);
    }
}

bool LimitedHttpServer::process_and_close_socket(socket_t socket) {
    const auto answerAll = [&](httplib::Stream& connection) {
        for (size_t left = keep_alive_max_count_; left > 0 && awaitRequest(socket); --left) {
            RequestStream request(connection, longestRequest, _isEnding);
            bool isOver = false;
            if (!process(*this, &LimitedHttpServer::process_request, request, left == 1, isOver) || isOver)
                return false;
        }
        return true;
    };
    bool isKeptOpen = false;
    try {
        isKeptOpen = httplib::detail::process_client_socket(socket, read_timeout_sec_, read_timeout_usec_,
                                                            write_timeout_sec_, write_timeout_usec_, answerAll);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brisnel_server: a request is given up. %s\n", error.what());
    }
    shutdown(socket, SHUT_RDWR);
    close(socket);
    return isKeptOpen;
}

bool LimitedHttpServer::awaitRequest(socket_t socket) const {
    pollfd client{.fd = socket, .events = POLLIN, .revents = 0};
    return !_isEnding && poll(&client, 1, static_cast<int>(keep_alive_timeout_sec_ * 1000)) > 0;
}

} // namespace server
