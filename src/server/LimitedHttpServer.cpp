#include "server/LimitedHttpServer.h"

#include <poll.h>

#include <algorithm>
#include <functional>
#include <future>

namespace server {

namespace {

using Clock = std::chrono::steady_clock;

/// Has a thread for each connection.
class Connections : public httplib::TaskQueue {
public:
    void enqueue(std::function<void()> answer) override {
        std::erase_if(_open, [](const std::future<void>& connection) {
            return connection.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        });
        _open.push_back(std::async(std::launch::async, std::move(answer)));
    }
    void shutdown() override { _open.clear(); }

private:
    std::vector<std::future<void>> _open;
};

/// What a client sends as one request. It breaks off beyond the limits.
class RequestStream : public httplib::Stream {
public:
    RequestStream(httplib::Stream& connection, std::chrono::milliseconds longest)
        : _connection(connection), _end(Clock::now() + longest) {}

    ssize_t read(char* data, size_t size) override {
        constexpr std::size_t most = 8 << 20;
        const ssize_t length = _connection.read(data, size);
        _received += static_cast<std::size_t>(std::max<ssize_t>(length, 0));
        return _received > most || Clock::now() > _end ? -1 : length;
    }
    ssize_t write(const char* data, size_t size) override { return _connection.write(data, size); }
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
    std::size_t _received = 0;
};

/// Has the library hand over the request as it came, and send its answer whole.
void keepPlain(httplib::Request& request) {
    // A small body can unpack to more than there is memory. Nobody here sends packed ones.
    request.headers.erase("Content-Encoding");
    // Of forms, it takes 8 kB at the most, and the receipts of stores are longer.
    request.headers.erase("Content-Type");
    // Nobody asks for parts of an answer, either, and a thousand times the whole is more than there is memory, too.
    request.ranges.clear();
}

} // namespace

LimitedHttpServer::LimitedHttpServer() {
    new_task_queue = [] { return new Connections; };
}

bool LimitedHttpServer::process_and_close_socket(socket_t socket) {
    const auto answerAll = [&](httplib::Stream& connection) {
        for (size_t left = keep_alive_max_count_; left > 0 && awaitRequest(socket); --left) {
            RequestStream request(connection, longestRequest);
            bool isOver = false;
            if (!process_request(request, left == 1, isOver, keepPlain) || isOver)
                return false;
        }
        return true;
    };
    const bool isKeptOpen = httplib::detail::process_client_socket(socket, read_timeout_sec_, read_timeout_usec_,
                                                                   write_timeout_sec_, write_timeout_usec_, answerAll);
    shutdown(socket, SHUT_RDWR);
    close(socket);
    return isKeptOpen;
}

bool LimitedHttpServer::awaitRequest(socket_t socket) const {
    pollfd client{.fd = socket, .events = POLLIN, .revents = 0};
    return svr_sock_ != INVALID_SOCKET && poll(&client, 1, static_cast<int>(keep_alive_timeout_sec_ * 1000)) > 0;
}

} // namespace server
