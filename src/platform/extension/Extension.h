#pragma once

#include "platform/core/Class.h"
#include "platform/core/Signal.h"

#include <initializer_list>
#include <map>

namespace platform {

/// Native code beside the game, called by the names of its functions. It answers at once with a value, and later with
/// status events.
///
/// Here every extension is a simulated one: it derives from this class and says in its constructor what it can do.
/// Which devices have it is told in Extension.cpp.
class Extension : public Described<Extension, Object> {
public:
    /// A new context of the extension; none when this device hasn't got it.
    static std::shared_ptr<Extension> open(std::string_view id, std::string_view contextType = "");

    using Factory = std::function<std::shared_ptr<Extension>()>;
    /// Replaces what open() gives: a test's own extension, or an empty function for none.
    static void provide(std::string_view id, std::string_view contextType, Factory factory);
    /// Takes the replacement back.
    static void withdraw(std::string_view id, std::string_view contextType);

    /// Throws when there is no such function, or when it fails.
    Value call(std::string_view function, std::initializer_list<Value> arguments = {});

    /// Whether the servers behind all extensions can't be reached now, as in a tunnel. What they are asked fails then.
    static inline bool isOffline = false;

    /// A code and a level. Never raised inside a call, and each is heard by all before the next.
    Signal<const std::string&, const std::string&> status;

protected:
    /// The function is called with as many arguments as it has parameters; those that the caller left out are none.
    template <class Native>
        requires requires { &Native::operator(); }
    void add(std::string name, Native function) {
        addTyped(std::move(name), std::move(function), &Native::operator());
    }

    using Function = std::function<Value(std::span<const Value>)>;
    /// The same for one that takes any arguments, and at least so many.
    void add(std::string name, std::size_t arguments, Function function);
    void report(std::string code, std::string level = "");

private:
    struct Entry {
        std::size_t arguments;
        Function function;
    };

    template <class Native, class Answer, class... Parameters>
    void addTyped(std::string name, Native function, Answer (Native::*)(Parameters...) const) {
        add(std::move(name), sizeof...(Parameters), [function](std::span<const Value> arguments) -> Value {
            const auto call = [&]<std::size_t... index>(std::index_sequence<index...>) {
                return function(arguments[index].template as<std::remove_cvref_t<Parameters>>()...);
            };
            if constexpr (std::is_void_v<Answer>) {
                call(std::index_sequence_for<Parameters...>());
                return {};
            } else {
                return call(std::index_sequence_for<Parameters...>());
            }
        });
    }

    std::map<std::string, Entry, std::less<>> _functions;
};

} // namespace platform
