#pragma once

#include "platform/core/EventDispatcher.h"

#include <typeinfo>

namespace platform {

/// A struct on its way over the bus.
template <class Content>
class EventOf final : public Described<EventOf<Content>, Event> {
public:
    explicit EventOf(Content content) : Described<EventOf, Event>(type()), content(std::move(content)) {}

    const Content content;
    const Content* operator->() const { return &content; }

    std::shared_ptr<Event> clone() const override { return create<EventOf>(content); }

private:
    /// To find the number of a text takes longer than all the rest.
    static const EventType& type() {
        static const EventType type = Content::TYPE;
        return type;
    }
};

/// What the parts of an application tell and ask each other: a struct with its type and its fields.
///
///     /// Opens the store.
///     struct ShowStore {
///         static constexpr const char* TYPE = "StoreEvents_showStore";
///         int tab = 0;
///     };
///
///     bus().tell(ShowStore{.tab = 1});
///     bus().on(bound<&Store::onShow>(this));
///
///     void Store::onShow(const ShowStore& show) { openTab(show.tab); }
class Bus : public Described<Bus, EventDispatcher> {
public:
    template <class Content>
    void tell(Content content) {
        dispatchEvent(EventOf<Content>(std::move(content)));
    }

    /// The handler's parameter says what it hears. One that takes nothing says it before, and can hear several:
    /// on<GamePaused, GameResumed>(bound<&Clock::look>(this)).
    template <class... Contents, class Handler>
    void on(Handler handler) {
        if constexpr (sizeof...(Contents) == 0)
            on<ContentOf<Handler>>(std::move(handler));
        else
            (addEventListener(Contents::TYPE, listener<Contents>(handler)), ...);
    }
    /// The same for the next time only.
    template <class... Contents, class Handler>
    void once(Handler handler) {
        if constexpr (sizeof...(Contents) == 0)
            once<ContentOf<Handler>>(std::move(handler));
        else
            (addOnce(Contents::TYPE, listener<Contents>(handler)), ...);
    }

private:
    template <class Handler>
    struct Heard : detail::SoleParameter<Handler> {};
    template <auto Method, class T>
    struct Heard<BoundMethod<Method, T>> : detail::SoleParameter<decltype(Method)> {};
    template <class Function>
    struct Heard<BoundFunction<Function>> : detail::SoleParameter<Function> {};
    template <class Handler>
    using ContentOf = std::remove_cvref_t<typename Heard<Handler>::Type>;

    /// Two structs may share a type.
    template <class Content, class Function>
    static void hand(Function&& function, Event& event) {
        if (typeid(event) != typeid(EventOf<Content>))
            return;
        if constexpr (std::is_invocable_v<Function, const Content&>)
            function(static_cast<const EventOf<Content>&>(event).content);
        else {
            static_assert(std::is_invocable_v<Function>, "The handler takes another event");
            function();
        }
    }
    template <class Content, auto Method, class T>
    static void call(T* object, Event& event) {
        hand<Content>(std::bind_front(Method, object), event);
    }

    template <class Content, auto Method, class T>
    static Listener listener(BoundMethod<Method, T> handler) {
        return bound<&call<Content, Method, T>>(handler.object);
    }
    template <class Content, class Function>
    static Listener listener(BoundFunction<Function> handler) {
        return bound(handler.owner, [function = std::move(handler.function)](Event& event) mutable {
            hand<Content>(function, event);
        });
    }
    template <class Content, class Function>
    static Listener listener(Function function) {
        return [function = std::move(function)](Event& event) mutable { hand<Content>(function, event); };
    }
};

} // namespace platform
