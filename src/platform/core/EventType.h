#pragma once

#include "platform/core/Layers.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

/// The type of an event, as in "GameEvents_PAUSED". Made from its text, it then compares as fast as a number.
class EventType {
public:
    EventType(std::string_view text);
    EventType(const char* text) : EventType(std::string_view(text)) {}
    EventType(const std::string& text) : EventType(std::string_view(text)) {}

    const std::string& text() const { return *_text; }
    std::uint32_t id() const { return _id; }

    bool operator==(const EventType& other) const { return _id == other._id; }

private:
    const std::string* _text;
    std::uint32_t _id;
};

} // namespace platform
