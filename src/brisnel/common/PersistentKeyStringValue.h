#pragma once

#include "platform/core/Class.h"
#include "platform/files/KeyStore.h"
#include "platform/runtime/Alarm.h"

namespace brisnel {

/// A text that is kept encrypted from one run to the next. It is read once, so there is one holder for each key. When
/// it can't be stored, as on a full disk, that is tried again until it works.
class PersistentKeyStringValue : public Described<PersistentKeyStringValue, Object> {
public:
    explicit PersistentKeyStringValue(std::string key) : _key(std::move(key)), _value(_store.get(_key)) {}

    /// None when nothing is stored. An empty text is something.
    const std::optional<std::string>& value() const { return _value; }
    /// The text, or an empty one for none.
    const std::string& text() const;
    void setValue(std::string value);
    void clear();

private:
    void store();

    std::string _key;
    KeyStore _store;
    std::optional<std::string> _value;
    bool _isStored = true;
    Alarm _nextAttempt;
};

} // namespace brisnel
