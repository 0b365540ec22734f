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
    void expectData();
    /// The data is there. Says so to those who wait, unless it is expected once more.
    void setInitialized();
    /// Calls back at once when the data is there, else as soon as it is.
    void whenInitialized(Callback<void()> callback);
    /// Forgets those who wait.
    void dispose();

    Signal<> initializedSignal;

private:
    enum class State { created, initialized, disposed };

    State _state = State::created;
    int _expected = 0;
};

} // namespace brisnel
