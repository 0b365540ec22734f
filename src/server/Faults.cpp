/*
 * Keeps at most one order of faults for an endpoint, read from a line such as its name followed by
 * "times=2 status=503". Each take uses up one of the times, and none is left when they run out.
 * One mutex guards the orders, since both methods change them.
 */
#include "server/Faults.h"

#include <sstream>
#include <stdexcept>

namespace server {

namespace {

const std::map<std::string, Fault::Body> bodies{{"whole", Fault::Body::whole},
                                                {"cut", Fault::Body::cut},
                                                {"stalled", Fault::Body::stalled},
                                                {"spoiled", Fault::Body::spoiled},
                                                {"empty", Fault::Body::empty}};

int toInt(const std::string& text) {
    size_t end = 0;
    // By itself, stoi would read "5x" as 5, so the end of the number has to be that of the text.
    const int number = std::stoi(text, &end);
    if (end != text.size())
        throw std::invalid_argument(text);
    return number;
}

} // namespace

void Faults::order(const std::string& text) {
    std::istringstream words(text);
    std::string endpoint;
    if (!(words >> endpoint))
        throw std::invalid_argument("no endpoint is named");
    if (!_endpoints.contains(endpoint))
        throw std::invalid_argument("there is no endpoint \"" + endpoint + '"');
    Order order;
    bool isFault = false;
    for (std::string word; words >> word; isFault = true) {
        const size_t equals = word.find('=');
        const std::string key = word.substr(0, equals);
        const std::string value = equals == std::string::npos ? "" : word.substr(equals + 1);
        try {
            if (key == "times")
                order.times = toInt(value);
            else if (key == "status")
                order.fault.status = toInt(value);
            else if (key == "delay")
                order.fault.delay = toInt(value);
            else if (key == "body")
                order.fault.body = bodies.at(value);
            else if (key == "date")
                order.fault.date = value;
            else
                throw std::invalid_argument(key);
        } catch (const std::logic_error&) {
            // Numbers that are malformed or too large, unknown bodies and unknown keys all end
            // here, since their exceptions are logic errors.
            throw std::invalid_argument("\"" + word + "\" is not understood");
        }
    }
    // The whole line has been understood by now, so a wrong one leaves the former order in place.
    // An endpoint named alone just loses its order.
    const std::lock_guard lock(_mutex);
    _orders.erase(endpoint);
    if (isFault)
        _orders[endpoint] = order;
}

std::optional<Fault> Faults::take(const std::string& endpoint) {
    const std::lock_guard lock(_mutex);
    const auto found = _orders.find(endpoint);
    if (found == _orders.end() || found->second.times <= 0)
        return {};
    --found->second.times;
    return found->second.fault;
}

} // namespace server
