#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

#include <algorithm>

namespace brisnel {

/// A shared model that is of use once its data has come.
class BaseModel : public Described<BaseModel, Object> {
public:
    bool isInitialized() const { return _state == State::initialized; }
    bool isDisposed() const { return _state == State::disposed; }

    /// The data has been asked for, maybe once more. Until it is there, the model is not initialized.
    void expectData() {
        ++_expected;
        _state = State::created;
    }
    /// The data is there. Says so to those who wait, unless it is expected once more.
    void setInitialized() {
        _expected = std::max(0, _expected - 1);
        if (isInitialized() || _expected > 0)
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
    int _expected = 0;
};

} // namespace brisnel
