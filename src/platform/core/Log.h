#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>

namespace platform {

enum class LogLevel { debug, info, warn, error, fatal };

std::string_view nameOf(LogLevel level);

struct LogEntry {
    std::string_view logger;
    LogLevel level;
    /// Milliseconds since the epoch.
    double time;
    std::string_view message;
    /// On whose behalf the line was written; mostly empty.
    std::string_view person;
};

/// Where log lines go. There is one at a time; lines written before there is one are dropped.
class LogTarget {
public:
    virtual ~LogTarget() = default;
    virtual void log(const LogEntry& entry) = 0;

    /// Gives the target every entry from that level on. None takes the target away.
    static void install(LogTarget* target, LogLevel threshold = LogLevel::debug);
};

/// A named source of log lines, mostly one for a class or a subsystem:
///
///     const Logger logger("AUDIO");
///     logger.warn("Could not find the group {0}", name);
///
/// Costs a comparison while its level is not wanted.
class Logger {
public:
    constexpr explicit Logger(std::string_view name, std::string_view person = {}) : _name(name), _person(person) {}

    bool isEnabled(LogLevel level) const { return _target && level >= _threshold; }

    template <class... T>
    void debug(fmt::format_string<T...> message, T&&... parameters) const {
        log(LogLevel::debug, message, parameters...);
    }
    template <class... T>
    void info(fmt::format_string<T...> message, T&&... parameters) const {
        log(LogLevel::info, message, parameters...);
    }
    template <class... T>
    void warn(fmt::format_string<T...> message, T&&... parameters) const {
        log(LogLevel::warn, message, parameters...);
    }
    template <class... T>
    void error(fmt::format_string<T...> message, T&&... parameters) const {
        log(LogLevel::error, message, parameters...);
    }
    template <class... T>
    void fatal(fmt::format_string<T...> message, T&&... parameters) const {
        log(LogLevel::fatal, message, parameters...);
    }

private:
    friend class LogTarget;

    template <class... T>
    void log(LogLevel level, fmt::string_view message, const T&... parameters) const {
        if (isEnabled(level))
            write(level, fmt::vformat(message, fmt::make_format_args(parameters...)));
    }
    void write(LogLevel level, std::string_view message) const;

    static inline LogTarget* _target = nullptr;
    static inline LogLevel _threshold = LogLevel::debug;

    std::string_view _name;
    std::string_view _person;
};

} // namespace platform
