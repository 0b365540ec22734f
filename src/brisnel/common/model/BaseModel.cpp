/*
 * Counts the requests that are still open and wakes those who wait once the last is answered:
 * after two expectData(), the first setInitialized() only lowers the count to 1.
 */
#include "brisnel/common/model/BaseModel.h"

#include <algorithm>

namespace brisnel {

void BaseModel::expectData() {
    ++_expected;
    _state = State::created;
}

void BaseModel::setInitialized() {
    // Data that nobody has announced finds a count of 0, which mustn't become negative.
    _expected = std::max(0, _expected - 1);
    if (isInitialized() || _expected > 0)
        return;
    _state = State::initialized;
    initializedSignal.dispatch();
}

void BaseModel::whenInitialized(Callback<void()> callback) {
    if (isInitialized())
        callback();
    else
        initializedSignal.addOnce(std::move(callback));
}

void BaseModel::dispose() {
    initializedSignal.removeAll();
    _state = State::disposed;
}

} // namespace brisnel
