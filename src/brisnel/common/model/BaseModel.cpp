#include "brisnel/common/model/BaseModel.h"

namespace brisnel {

void BaseModel::setInitialized() {
    if (isInitialized())
        return;
    _state = State::initialized;
    initializedSignal.dispatch();
}

void BaseModel::whenInitialized(platform::Callback<void()> callback) {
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
