#include "sorbel/game/GameLogTarget.h"

#include "sorbel/core/BuildGlobalProperties.h"
#include "sorbel/game/GameEvents.h"

#include <fmt/chrono.h>

#include <chrono>

namespace sorbel {
namespace {

/// The time of day in UTC.
std::string textOfTime(double msSinceEpoch) {
    const std::chrono::milliseconds time(static_cast<std::int64_t>(msSinceEpoch));
    return fmt::format("{:%T}", time % std::chrono::days(1));
}

} // namespace

GameLogTarget::GameLogTarget(std::string format) : _format(std::move(format)) {
    if (_format.empty())
        _format = BuildGlobalProperties::isDevelopment() ? DEFAULT_FORMAT : SHORT_FORMAT;
}

void GameLogTarget::log(const LogEntry& entry) {
    using fmt::arg;
    const std::string line = fmt::format(fmt::runtime(_format), arg("time", textOfTime(entry.time)),
                                         arg("logLevel", nameOf(entry.level)), arg("shortName", entry.logger),
                                         arg("atPerson", entry.person.empty() ? "" : fmt::format("@{}", entry.person)),
                                         arg("message", entry.message));
    // Unlike this, a formatted output would throw when the disk is full, out of whatever was logging.
    std::fputs((line + '\n').c_str(), stderr);
    if (entry.level >= LogLevel::error)
        publish(line);
}

void GameLogTarget::publish(std::string_view line) {
    const auto bus = _bus.lock();
    // An error in showing an error is only written. Showing it too might never end.
    if (!bus || _isPublishing)
        return;
    const std::shared_ptr<void> atEnd(nullptr, [this](void*) { _isPublishing = false; });
    _isPublishing = true;
    bus->tell(ErrorLogged{std::string(line)});
}

} // namespace sorbel
