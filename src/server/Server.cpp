/*
 * Answers the game over HTTP on the loopback address. Handlers are wrapped in layers: get() and
 * post() put withFaults() outermost, which turns away web pages, plays the faults that were
 * ordered and stamps the date; withState() and forPlayer() lie inside it, and hold the state's
 * lock while the handler runs. The constructor adds the endpoints, then start() binds the port and
 * begins to serve. stop() wakes delayed answers before it ends the HTTP server, which would
 * otherwise wait for them.
 */
#include "server/Server.h"

#include "server/BadRequest.h"
#include "server/Endpoints.h"
#include "server/LimitedHttpServer.h"

#include <cstdio>
#include <utility>

namespace server {

namespace {

/// Longer than any patience of the game.
constexpr std::chrono::minutes endless{10};

/// What goes wrong here is told here, and to nobody outside.
void answer(const std::string& endpoint, const Server::Handler& handler, const Request& request, Response& response) {
    try {
        handler(request, response);
    } catch (const BadRequest&) {
        response.status = 400;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "brisnel_server: %s fails. %s\n", endpoint.c_str(), error.what());
        response.status = 500;
    }
}

/// Whether a program of this computer asks, and not a page that somebody visits with a browser here. Such a page has an
/// origin, or has a name of its own lead to this address.
bool isFromHere(const Request& request) {
    const std::string host = request.get_header_value("Host");
    // "localhost:8080" gives "localhost". Without a colon, rfind() returns npos and the whole host
    // is kept.
    const std::string name = host.substr(0, host.rfind(':'));
    return !request.has_header("Origin") && (name == "127.0.0.1" || name == "localhost");
}

} // namespace

Server::Server(std::filesystem::path content, const std::filesystem::path& stateFile)
    : _releases(std::make_unique<Releases>(std::move(content))), _state(std::make_unique<State>(stateFile)),
      _http(std::make_unique<LimitedHttpServer>()) {
    // Otherwise a body waits until the client has said that the headers are there.
    _http->set_tcp_nodelay(true);
    // A server that stops waits for connections that stand idle.
    _http->set_keep_alive_timeout(1);
    // The library would let two servers share a port.
    _http->set_socket_options([this](socket_t socket) {
        const int yes = 1;
        // Lets a restarted server have its port back while old connections still linger on it.
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        // start() needs the socket to lengthen its queue.
        _socket = socket;
    });
    addSessionEndpoints(*this);
    addGameEndpoints(*this);
    addPlayerEndpoints(*this);
    addStoreEndpoints(*this);
    addTournamentEndpoints(*this);
    addContentEndpoints(*this);
}

Server::~Server() {
    stop();
}

void Server::takeOrders() {
    const auto takeOrder = [this](const std::string& name, auto order) {
        // Orders pass through post() like other endpoints, so they can be told to fail as well. An
        // order that isn't understood is answered with its reason, unlike the errors that answer()
        // keeps to the log.
        post(name, "/" + name, [order](const Request& request, Response& response) {
            try {
                response.set_content(order(request.body), "text/plain");
            } catch (const std::invalid_argument& error) {
                response.status = 400;
                response.set_content(error.what(), "text/plain");
            }
        });
    };
    takeOrder("fail", [this](const std::string& fault) {
        _faults.order(fault);
        return "";
    });
    takeOrder("date", [this](const std::string& date) {
        _date.set(date);
        return _date.text();
    });
}

int Server::start(int port) {
    if (port == 0)
        port = _http->bind_to_any_port("127.0.0.1");
    else if (!_http->bind_to_port("127.0.0.1", port))
        port = -1;
    if (port < 0)
        throw std::runtime_error("the port is taken");
    // The library has five connections wait. The game opens more at once, and would try the others a second later.
    constexpr int most = 32;
    // Binding has run the socket options above, which is how _socket is known by now. Listening
    // again on the same socket only changes the length of its queue.
    listen(_socket, most);
    _port = port;
    _http->begin();
    return port;
}

void Server::stop() {
    {
        // Without the lock, a thread in wait() could see the flag unset and fall asleep just after
        // the notification, and miss it.
        const std::lock_guard lock(_mutex);
        _isStopping = true;
    }
    _stopped.notify_all();
    _http->end();
}

void Server::get(const std::string& name, const std::string& path, Handler handler) {
    _http->Get(path, withFaults(name, std::move(handler)));
}

void Server::post(const std::string& name, const std::string& path, Handler handler) {
    _http->Post(path, withFaults(name, std::move(handler)));
}

Server::Handler Server::withState(StateHandler handler) {
    return [this, handler = std::move(handler)](const Request& request, Response& response) {
        use([&](State& state) { handler(state, request, response); });
    };
}

void Server::use(const std::function<void(State&)>& work) {
    const std::lock_guard lock(_stateMutex);
    // Throws when no release could ever be read; then the work isn't done, and a request is
    // answered with 500.
    _state->release = _releases->current();
    work(*_state);
}

Server::Handler Server::forPlayer(PlayerHandler handler) {
    return withState([handler = std::move(handler)](State& state, const Request& request, Response& response) {
        // A request without the header looks up an empty session. The check and the handler run
        // under one lock, so the session can't change between them.
        const auto session = state.accounts.session(request.get_header_value("x-sorbel-session"));
        if (session.state == Accounts::Session::State::valid)
            handler(state, session.account, request, response);
        else
            response.status = session.state == Accounts::Session::State::unknown ? 401 : 409;
    });
}

Server::Handler Server::withForm(Handler handler) {
    return [handler = std::move(handler)](const Request& request, Response& response) {
        // The request is const, so the fields are added to a copy, beside the parameters of its
        // query.
        Request form = request;
        httplib::detail::parse_query_text(request.body, form.params);
        handler(form, response);
    };
}

Server::Handler Server::withFaults(const std::string& endpoint, Handler handler) {
    _faults.allow(endpoint);
    return [this, endpoint, handler = std::move(handler)](const Request& request, Response& response) {
        if (!isFromHere(request)) {
            response.status = 403;
            return;
        }
        // Taken after the check above, so a page that is refused uses up no fault.
        const auto fault = _faults.take(endpoint);
        if (fault)
            wait(std::chrono::milliseconds(fault->delay));
        // A refused request changes nothing.
        if (!fault || !fault->status)
            answer(endpoint, handler, request, response);
        // Read after the handler, so the answer to POST /date bears the new date already.
        response.set_header("x-sorbel-date", _date.text());
        if (fault)
            apply(*fault, response);
    };
}

void sendJson(const nlohmann::json& answer, Response& response) {
    response.set_content(answer.dump(), "application/json");
}

void Server::apply(const Fault& fault, Response& response) {
    if (fault.status)
        response.status = *fault.status;
    if (fault.date) {
        // set_header() adds to what is there, so the true date has to go first. An empty date in
        // the fault leaves the answer without any.
        response.headers.erase("x-sorbel-date");
        if (!fault.date->empty())
            response.set_header("x-sorbel-date", *fault.date);
    }
    if (fault.body == Fault::Body::spoiled && response.body.empty())
        response.body = "spoiled";
    else if (fault.body == Fault::Body::spoiled)
        response.body[response.body.size() / 2] ^= 0x55;
    else if (fault.body == Fault::Body::empty)
        response.body.clear();
    if (fault.body == Fault::Body::whole || fault.body == Fault::Body::spoiled || response.body.empty())
        return;
    // The header promises all that was asked for, and half of it comes.
    const std::string body = std::exchange(response.body, {});
    const std::string type = response.get_header_value("Content-Type");
    // The content provider sets the type again, and the header would be there twice.
    response.headers.erase("Content-Type");
    const bool stalls = fault.body == Fault::Body::stalled;
    response.set_content_provider(
        body.size(), type,
        [this, stalls, body, hasBegun = false](size_t offset, size_t length, httplib::DataSink& sink) mutable {
            // The first call sends half, rounded up: 4 of 7 bytes. The next one returns false,
            // which has the library drop the connection with the rest unsent; a stalled answer
            // waits before that.
            if (!std::exchange(hasBegun, true))
                return sink.write(body.data() + offset, (length + 1) / 2);
            if (stalls)
                wait(endless);
            return false;
        });
}

void Server::wait(std::chrono::milliseconds time) {
    std::unique_lock lock(_mutex);
    // The lock is released during the wait, so several requests can be delayed at once. The
    // condition ignores spurious wake-ups, and returns at once when the server is stopping
    // already.
    _stopped.wait_for(lock, time, [&] { return _isStopping; });
}

} // namespace server
