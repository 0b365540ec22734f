#pragma once

#include "server/Date.h"
#include "server/Faults.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <functional>
#include <memory>

namespace httplib {
struct Request;
struct Response;
} // namespace httplib

namespace server {

using httplib::Request;
using httplib::Response;
class LimitedHttpServer;
class Releases;
struct State;

/// The server that the game talks to during development. It listens on the loopback address only.
///
/// Every endpoint has a name, by which it can be told to fail: see takeOrders().
///
/// Who runs a server includes this, and "server/State.h" to look at what it keeps; who answers requests includes
/// "server/Endpoints.h".
class Server {
public:
    /// Serves the content that the packer has put into the folder. What players have is kept in the file, or until the
    /// end when there is none.
    explicit Server(std::filesystem::path content, const std::filesystem::path& stateFile = {});
    ~Server();

    /// For tests: has everybody who reaches the server tell it what fails, by POST /fail with the words of the command
    /// line option --fail, and what day it is, by POST /date.
    void takeOrders();

    /// Begins to answer, at that port or at any free one for 0, and returns the port.
    int start(int port = 0);
    void stop();

    int port() const { return _port; }
    /// How long the sessions are good for that begin from now on.
    std::atomic<std::uint32_t> sessionHours = 24;

    Faults& faults() { return _faults; }
    Date& date() { return _date; }
    Releases& releases() { return *_releases; }

    using Handler = std::function<void(const Request&, Response&)>;
    /// Adds an endpoint. The path is a regular expression, whose groups the request has as its "matches".
    void get(const std::string& name, const std::string& path, Handler handler);
    void post(const std::string& name, const std::string& path, Handler handler);

    /// Does something with what the server keeps, while no request does. The state has the newest release for it.
    void use(const std::function<void(State&)>& work);
    using StateHandler = std::function<void(State&, const Request&, Response&)>;
    /// A handler that has the state for itself.
    Handler withState(StateHandler handler);
    using PlayerHandler = std::function<void(State&, const std::string& account, const Request&, Response&)>;
    /// One that only hears of requests with a valid session.
    Handler forPlayer(PlayerHandler handler);

    /// One that hears what was sent as a form, of whatever length.
    static Handler withForm(Handler handler);

private:
    Handler withFaults(const std::string& endpoint, Handler handler);
    void apply(const Fault& fault, Response& response);
    /// Waits as long as told, or until the server stops.
    void wait(std::chrono::milliseconds time);

    const std::unique_ptr<Releases> _releases;
    std::mutex _stateMutex;
    const std::unique_ptr<State> _state;
    int _port = 0;
    int _socket = -1;
    Faults _faults;
    Date _date;
    std::unique_ptr<LimitedHttpServer> _http;
    std::mutex _mutex;
    std::condition_variable _stopped;
    bool _isStopping = false;
};

} // namespace server
