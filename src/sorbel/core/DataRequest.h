#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

namespace sorbel {

/// A job that its caller makes, listens to and hands to a service, which answers it by one of the two signals. Whoever
/// listens hears one answer: each drops all listeners.
class DataRequest : public Described<DataRequest, Object> {
public:
    explicit DataRequest(std::shared_ptr<const Record> parameters) : _parameters(std::move(parameters)) {}

    const Record& parameters() const { return *_parameters; }
    /// The result; none before a success and after a failure.
    const Value& data() const { return _data; }

    Signal<DataRequest&> signalCompleted;
    /// Carries the reason.
    Signal<DataRequest&, const std::string&> signalFailed;
    void removeAllListeners();

    void dispatchSuccess(Value data);
    void dispatchFailure(const std::string& reason);

private:
    std::shared_ptr<const Record> _parameters;
    Value _data;
};

} // namespace sorbel
