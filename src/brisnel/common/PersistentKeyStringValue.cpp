/*
 * Keeps a text in memory and writes each change through to the key store. A failed write leaves
 * the holder marked as not stored and sets an alarm that runs the same store again, while
 * successful writes share one delayed sync to disk.
 */
#include "brisnel/common/PersistentKeyStringValue.h"

#include "platform/core/Log.h"

namespace brisnel {
namespace {

/// The disk takes all at once that is stored within a second.
void syncSoon() {
    constexpr double pauseMs = 1000;
    static std::weak_ptr<Timer> next;
    // Only a weak pointer is kept here. While the timer runs, further changes join it and don't
    // push it back.
    const auto waiting = next.lock();
    if (!waiting || !waiting->isRunning())
        next = after(pauseMs, [] { KeyStore().syncLater(); });
}

} // namespace

const std::string& PersistentKeyStringValue::text() const {
    static const std::string none;
    return _value ? *_value : none;
}

void PersistentKeyStringValue::setValue(std::string value) {
    // An equal value is skipped only when it is stored. After a failure, setting it again tries at
    // once.
    if (_isStored && _value == value)
        return;
    _value = std::move(value);
    store();
}

void PersistentKeyStringValue::clear() {
    _value.reset();
    store();
}

void PersistentKeyStringValue::store() {
    constexpr double pauseMs = 10'000;
    _isStored = false;
    _nextAttempt.stop();
    try {
        if (_value)
            _store.set(_key, *_value);
        else
            _store.remove(_key);
        syncSoon();
        _isStored = true;
    } catch (const std::exception& error) {
        logError("Could not store {}: {}", _key, error.what());
        // The retry writes whatever the value is by then, not the one that failed.
        _nextAttempt.set(pauseMs, bound<&PersistentKeyStringValue::store>(this));
    }
}

} // namespace brisnel
