#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>

namespace server {

/// What goes wrong with an answer.
struct Fault {
    enum class Body { whole, cut, stalled, spoiled, empty };

    /// None leaves the status as it is.
    std::optional<int> status;
    /// How long the answer takes, in milliseconds.
    int delay = 0;
    Body body = Body::whole;
    /// What the answer says instead of the server's time. An empty text takes the header away.
    std::optional<std::string> date;
};

/// The faults that the server has been told to make, by endpoint.
class Faults {
public:
    /// Has orders for that endpoint understood.
    void allow(const std::string& endpoint) { _endpoints.insert(endpoint); }

    /// Takes an order such as "dlc_index times=3 status=503 delay=200 body=cut date=yesterday". It holds for one answer
    /// unless it says more, and replaces the one before it for that endpoint; without settings, the endpoint works
    /// again. Throws std::invalid_argument when it doesn't understand.
    void order(const std::string& text);

    /// The fault for the next answer of the endpoint.
    std::optional<Fault> take(const std::string& endpoint);

private:
    struct Order {
        Fault fault;
        int times = 1;
    };

    std::set<std::string> _endpoints;
    std::mutex _mutex;
    std::map<std::string, Order> _orders;
};

} // namespace server
