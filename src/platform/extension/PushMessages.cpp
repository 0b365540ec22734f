#include "platform/extension/PushMessages.h"

namespace platform {

PushMessages::PushMessages() {
    _current = this;
    // The key, the secret and the sender of the account.
    add("initialise", 3, [this](auto) -> Value {
        report("registered");
        return {};
    });
    add("clearTags", 0, [this](auto) -> Value {
        _tags.clear();
        return {};
    });
    add("addTag", 1, [this](std::span<const Value> arguments) -> Value {
        _tags.push_back(arguments[0].text());
        return {};
    });
    add("setAlias", 1, [this](std::span<const Value> arguments) -> Value {
        _alias = arguments[0].text();
        return {};
    });
}

PushMessages::~PushMessages() {
    if (_current == this)
        _current = nullptr;
}

} // namespace platform
