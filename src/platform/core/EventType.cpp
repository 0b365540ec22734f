#include "platform/core/EventType.h"

#include <functional>
#include <map>

namespace platform {

EventType::EventType(std::string_view text) {
    static std::map<std::string, std::uint32_t, std::less<>> known;
    auto entry = known.find(text);
    if (entry == known.end())
        entry = known.emplace(text, static_cast<std::uint32_t>(known.size())).first;
    _text = &entry->first;
    _id = entry->second;
}

} // namespace platform
