#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

namespace brisnel {

/// A shared model that is of use once its data has come.
class BaseModel : public Described<BaseModel, Object> {
public:
    bool isInitialized() const { return _state == State::initialized; }
    bool isDisposed() const { return _state == State::disposed; }

    /// The data has been asked for, maybe once more. Until it is there, the model is not initialized.
    void expectData() { _state = State::created; }
    /// The data is there. Says so to those who wait.
    void setInitialized() {
        if (isInitialized())
            return;
        _state = State::initialized;
        initializedSignal.dispatch();
    }
    /// Calls back at once when the data is there, else as soon as it is.
    void whenInitialized(Callback<void()> callback) {
        if (isInitialized())
            callback();
        else
            initializedSignal.addOnce(std::move(callback));
    }
    /// Forgets those who wait.
    void dispose() {
        initializedSignal.removeAll();
        _state = State::disposed;
    }

    Signal<> initializedSignal;

private:
    enum class State { created, initialized, disposed };

    State _state = State::created;
};

} // namespace brisnel
