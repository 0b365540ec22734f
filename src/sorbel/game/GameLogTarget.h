#pragma once

#include "platform/context/Bus.h"
#include "platform/core/Log.h"

namespace sorbel {

/// Writes the log to the standard error output, and tells the application's bus of errors and worse.
class GameLogTarget final : public LogTarget {
public:
    static constexpr std::string_view DEFAULT_FORMAT = "{time} [{logLevel}][{shortName}{atPerson}] {message}";
    static constexpr std::string_view SHORT_FORMAT = "{time} [{logLevel}] {message}";

    /// Without a format, development builds take the default one and others the short one.
    explicit GameLogTarget(std::string format = {});

    void log(const LogEntry& entry) override;

    /// Set as soon as there is a bus.
    void setBus(std::weak_ptr<Bus> bus) { _bus = std::move(bus); }

private:
    void publish(std::string_view line);

    std::string _format;
    std::weak_ptr<Bus> _bus;
    bool _isPublishing = false;
};

} // namespace sorbel
