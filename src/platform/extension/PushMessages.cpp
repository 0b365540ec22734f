#include "platform/extension/PushMessages.h"

#include "exchange/PushMessage.h"
#include "platform/files/Files.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Timer.h"

namespace platform {

PushMessages::PushMessages() {
    constexpr double msBetweenLooks = 10'000;
    every(msBetweenLooks, bound(this, [this] { look(); }));
    Application::current().addEventListener(Application::activate, bound<&PushMessages::reportTapped>(this));
    // It is told the key, the secret and the sender of the account.
    add("initialise", [this] { report("registered"); });
    add("clearTags", [this] { _tags.clear(); });
    add("addTag", [this](const std::string& tag) { _tags.push_back(tag); });
    add("setAlias", [this](const std::string& alias) { _alias = alias; });
}

void PushMessages::look() {
    const files::Path file = exchange::PushMessage::folder() / files::Path(_alias).filename();
    if (_alias.empty() || !exists(file))
        return;
    const auto found = nlohmann::json::parse(files::read(file), nullptr, false);
    const auto message = found.is_object() ? found.get<exchange::PushMessage>() : exchange::PushMessage();
    if (static_cast<double>(message.time) > Clock::current().wallTime())
        return;
    files::remove(file);
    if (!Application::current().isInBackground())
        return receive(false, "{}");
    _shown = message.text;
    changed.dispatch();
}

void PushMessages::receive(bool isTapped, std::string payload) {
    if (!isTapped)
        return report("foreground", std::move(payload));
    _tapped.push_back(std::move(payload));
    reportTapped();
}

void PushMessages::reportTapped() {
    if (!Application::current().isInBackground())
        for (std::string& payload : std::exchange(_tapped, {}))
            report("resumed", std::move(payload));
}

void PushMessages::answer(bool isTapped) {
    _shown.clear();
    changed.dispatch();
    if (isTapped)
        receive(true, "{}");
}

} // namespace platform
