#include "platform/core/Log.h"

#include "platform/runtime/Clock.h"

namespace platform {

std::string_view nameOf(LogLevel level) {
    constexpr std::string_view names[] = {"DEBUG", "INFO", "WARN", "ERROR", "FATAL"};
    return names[static_cast<int>(level)];
}

std::string_view nameOf(const std::source_location& place) {
    std::string_view name = place.file_name();
    name.remove_prefix(name.rfind('/') + 1);
    return name.substr(0, name.find('.'));
}

void LogTarget::install(LogTarget* target, LogLevel threshold) {
    Logger::_target = target;
    Logger::_threshold = threshold;
}

void Logger::write(LogLevel level, std::string_view message) const {
    _target->log({_name, level, Clock::current().wallTime(), message, _person});
}

} // namespace platform
