#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

namespace sorbel {

/// A job that its caller makes, listens to and hands to a service, which answers it by one of the two signals. Whoever
/// listens hears one answer: each drops all listeners.
class DataRequest : public platform::Described<DataRequest, platform::Object> {
public:
    explicit DataRequest(std::shared_ptr<const platform::Record> parameters) : _parameters(std::move(parameters)) {}

    const platform::Record& parameters() const { return *_parameters; }
    /// The result; none before a success and after a failure.
    const platform::Value& data() const { return _data; }

    platform::Signal<DataRequest&> signalCompleted;
    /// Carries the reason.
    platform::Signal<DataRequest&, const std::string&> signalFailed;
    void removeAllListeners();

    void dispatchSuccess(platform::Value data);
    void dispatchFailure(const std::string& reason);

private:
    std::shared_ptr<const platform::Record> _parameters;
    platform::Value _data;
};

} // namespace sorbel
