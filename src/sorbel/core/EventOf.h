#pragma once

#include "platform/core/EventDispatcher.h"
#include "platform/core/Value.h"

namespace sorbel {

/// What features tell and ask each other over the bus: a struct with its type and its fields.
///
///     /// Opens the store.
///     struct ShowStore {
///         static constexpr const char* TYPE = "StoreEvents_showStore";
///         int tab = 0;
///     };
///
///     bus().dispatchEvent(EventOf(ShowStore{.tab = 1}));
///     bus().addEventListener(ShowStore::TYPE, bound<&StoreMediator::onShow>(this));
///
///     void StoreMediator::onShow(const EventOf<ShowStore>& event) { openTab(event->tab); }
///
/// When layouts send it, too, the struct reads itself from what they give with it, and the feature's set-up command
/// says hearViews<ShowStore>():
///
///         void read(const platform::Record& data) { tab = data.get("tab").as<int>(); }
template <class Content>
class EventOf : public platform::Described<EventOf<Content>, platform::Event> {
public:
    explicit EventOf(Content content)
        : platform::Described<EventOf, platform::Event>(Content::TYPE), content(std::move(content)) {}

    const Content content;
    const Content* operator->() const { return &content; }

    std::shared_ptr<platform::Event> clone() const override { return platform::create<EventOf>(content); }
};

/// One that came from a view, with the data of its button. None is fine.
template <class Content>
EventOf<Content> readEvent(const platform::Object* data) {
    Content content;
    if constexpr (requires(const platform::Record& record) { content.read(record); })
        if (const auto* const record = dynamic_cast<const platform::Record*>(data))
            content.read(*record);
    return EventOf<Content>(std::move(content));
}

} // namespace sorbel
