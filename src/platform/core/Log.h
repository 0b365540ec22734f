#pragma once

#include "platform/core/Layers.h"

#include <fmt/format.h>

#include <source_location>
#include <string>
#include <string_view>
#include <type_traits>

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

/// A named source of log lines, for those that don't go by the name of their file (see logWarn).
///
///     Logger("REELS", "ann").warn("The reel {} is slow", index);
///
/// Costs a comparison while its level is not wanted.
class Logger {
public:
    constexpr explicit Logger(std::string_view name, std::string_view person = {}) : _name(name), _person(person) {}

    static bool isEnabled(LogLevel level) { return _target && level >= _threshold; }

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

    template <class... T>
    void log(LogLevel level, fmt::string_view message, const T&... parameters) const {
        if (isEnabled(level))
            write(level, fmt::vformat(message, fmt::make_format_args(parameters...)));
    }

private:
    friend class LogTarget;

    void write(LogLevel level, std::string_view message) const;

    static inline LogTarget* _target = nullptr;
    static inline LogLevel _threshold = LogLevel::debug;

    std::string_view _name;
    std::string_view _person;
};

/// A message, and the place in the code that it comes from.
template <class... T>
struct LocatedMessage {
    template <class Text>
    consteval LocatedMessage(const Text& text, std::source_location place = std::source_location::current())
        : text(text), place(place) {}

    fmt::format_string<T...> text;
    std::source_location place;
};

/// "AudioEngine" for "src/sorbel/audio/AudioEngine.cpp".
std::string_view nameOf(const std::source_location& place);

template <class... T>
void logAt(LogLevel level, const LocatedMessage<T...>& message, const T&... parameters) {
    if (Logger::isEnabled(level))
        Logger(nameOf(message.place)).log(level, message.text, parameters...);
}

// Most lines are written like this, and go by the name of their file:
//
//     logWarn("Could not find the group {}", name);

template <class... T>
void logDebug(std::type_identity_t<LocatedMessage<T...>> message, const T&... parameters) {
    logAt(LogLevel::debug, message, parameters...);
}
template <class... T>
void logInfo(std::type_identity_t<LocatedMessage<T...>> message, const T&... parameters) {
    logAt(LogLevel::info, message, parameters...);
}
template <class... T>
void logWarn(std::type_identity_t<LocatedMessage<T...>> message, const T&... parameters) {
    logAt(LogLevel::warn, message, parameters...);
}
template <class... T>
void logError(std::type_identity_t<LocatedMessage<T...>> message, const T&... parameters) {
    logAt(LogLevel::error, message, parameters...);
}

} // namespace platform
