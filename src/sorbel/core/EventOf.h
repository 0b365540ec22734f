#pragma once

#include "platform/context/Bus.h"
#include "platform/core/Value.h"

namespace sorbel {

using platform::EventOf;

/// One that came from a view, with the data of its button. None is fine. When layouts send an event, its struct reads
/// itself from what they give with it, and the feature's set-up command says hearViews<ShowStore>():
///
///     void read(const platform::Record& data) { tab = data.get("tab").as<int>(); }
template <class Content>
EventOf<Content> readEvent(const platform::Object* data) {
    Content content;
    if constexpr (requires(const platform::Record& record) { content.read(record); })
        if (const auto* const record = dynamic_cast<const platform::Record*>(data))
            content.read(*record);
    return EventOf<Content>(std::move(content));
}

} // namespace sorbel
