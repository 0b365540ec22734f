#pragma once

#include <httplib.h>

#include <thread>

/// A server on this machine, for as long as it stands.
template <class Server = httplib::Server>
class Running : public Server {
public:
    template <class... Arguments>
    explicit Running(Arguments&&... arguments) : Server(std::forward<Arguments>(arguments)...) {}
    ~Running() {
        Server::stop();
        _thread.join();
    }
    void begin() {
        _port = Server::bind_to_any_port("127.0.0.1");
        _thread = std::thread([this] { Server::listen_after_bind(); });
        // Before it runs, it can't be stopped.
        while (!Server::is_running())
            std::this_thread::yield();
    }
    int port() const { return _port; }

private:
    int _port = 0;
    std::thread _thread;
};
