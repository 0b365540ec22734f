#pragma once

#include "platform/core/Layers.h"

namespace platform {

/// Gives a class its current(): the object of it that was made last, and none once that is gone. A class that tells by
/// a signal `changed` what it shows tells of that end, too.
template <class T>
class Current {
public:
    Current(const Current&) = delete;
    Current& operator=(const Current&) = delete;

    static T* current() { return static_cast<T*>(_current); }

protected:
    Current() { _current = this; }
    ~Current() {
        if (_current != this)
            return;
        _current = nullptr;
        if constexpr (requires { T::changed.dispatch(); })
            T::changed.dispatch();
    }

private:
    static inline Current* _current = nullptr;
};

} // namespace platform
