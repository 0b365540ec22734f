#include "platform/extension/PushMessages.h"

#include "platform/files/Files.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"

#include <nlohmann/json.hpp>

namespace platform {

PushMessages::PushMessages() {
    constexpr double msBetweenLooks = 10'000;
    _current = this;
    every(msBetweenLooks, bound(this, [this] { look(); }));
    Application::current().addEventListener(Application::activate, bound(this, [this] { _isGameInFront = true; }));
    Application::current().addEventListener(Application::deactivate, bound(this, [this] { _isGameInFront = false; }));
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
    if (_current != this)
        return;
    _current = nullptr;
    changed.dispatch();
}

void PushMessages::look() {
    const files::Path file = files::userDirectory() / "simulated-messages" / files::Path(_alias).filename();
    if (_alias.empty() || !exists(file))
        return;
    const auto message = nlohmann::json::parse(files::read(file), nullptr, false);
    if (message.is_object() && message.value("time", 0.0) > Clock::current().wallTime())
        return;
    files::remove(file);
    if (_isGameInFront)
        return receive(false, "{}");
    _shown = message.is_object() ? message.value("text", "") : "";
    changed.dispatch();
}

void PushMessages::answer(bool isTapped) {
    _shown.clear();
    changed.dispatch();
    if (isTapped)
        receive(true, "{}");
}

} // namespace platform
