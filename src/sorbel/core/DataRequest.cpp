/*
 * Stores the outcome before raising the signal, so that listeners can read data(), then drops the
 * listeners of both signals, so that no later answer reaches them.
 */
#include "sorbel/core/DataRequest.h"

#include "platform/core/Log.h"

namespace sorbel {

void DataRequest::removeAllListeners() {
    signalCompleted.removeAll();
    signalFailed.removeAll();
}

void DataRequest::dispatchSuccess(Value data) {
    const Dispatch dispatch;
    _data = std::move(data);
    signalCompleted.dispatch(*this);
    removeAllListeners();
}

void DataRequest::dispatchFailure(const std::string& reason) {
    const Dispatch dispatch;
    logWarn("{}", reason);
    _data = {};
    signalFailed.dispatch(*this, reason);
    removeAllListeners();
}

} // namespace sorbel
