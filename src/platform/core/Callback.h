#pragma once

#include "platform/core/Object.h"

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace platform {

/// A member function of one object, or a function that one object owns, as bound() gives it to a callback.
template <auto Method, class T>
struct BoundMethod {
    T* object;
};

template <class Function>
struct BoundFunction {
    const Object* owner;
    Function function;
};

/// bound<&Reel::onStopped>(this): two of the same method and object are equal, so that a listener can be removed again.
template <auto Method, class T>
BoundMethod<Method, T> bound(T* object) {
    return {object};
}

/// bound(this, [this] { … }): a function that is no longer called once its owner is gone.
template <class Function>
BoundFunction<Function> bound(const Object* owner, Function function) {
    return {owner, std::move(function)};
}

namespace detail {

template <class T>
struct SoleParameter {};
template <class R, class C, class P>
struct SoleParameter<R (C::*)(P)> {
    using Type = P;
};
template <class R, class C, class P>
struct SoleParameter<R (C::*)(P) const> {
    using Type = P;
};
template <class T>
    requires requires { &T::operator(); }
struct SoleParameter<T> : SoleParameter<decltype(&T::operator())> {};

/// Calls a function with the arguments, or with none when it takes none. One that takes a derived class of the sole
/// argument is called when the argument is of that class.
template <class Signature, class Function, class... Arguments>
void deliver(Function&& function, Arguments&&... arguments) {
    if constexpr (std::is_invocable_v<Function, Arguments...>) {
        function(std::forward<Arguments>(arguments)...);
    } else if constexpr (std::is_invocable_v<Function>) {
        function();
    } else {
        using Derived = std::remove_reference_t<typename SoleParameter<Signature>::Type>;
        static_assert(sizeof...(Arguments) == 1, "The function does not take these arguments");
        (
            [&] {
                if (auto* derived = dynamic_cast<Derived*>(&arguments))
                    function(*derived);
            }(),
            ...);
    }
}

} // namespace detail

/// What all callbacks have in common, whatever they take.
class AnyCallback {
public:
    explicit operator bool() const { return _call; }
    bool isAlive() const { return !_life || *_life; }

    /// Calls it with exactly what its signature says.
    template <class... Arguments>
    void call(Arguments... arguments) const {
        if (_call && isAlive())
            reinterpret_cast<void (*)(void*, Arguments...)>(_call)(_target, static_cast<Arguments>(arguments)...);
    }

    bool operator==(const AnyCallback& other) const { return _call == other._call && _target == other._target; }

protected:
    void (*_call)() = nullptr;
    void* _target = nullptr;
    std::shared_ptr<const bool> _life;
    std::shared_ptr<void> _held;
};

template <class Signature>
class Callback;

/// What a listener, a timer or a request calls back: a method of an object, or any function. Costs a plain indirect
/// call. A callback whose object is gone does nothing.
template <class... Arguments>
class Callback<void(Arguments...)> : public AnyCallback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <auto Method, class T>
    Callback(BoundMethod<Method, T> bound) {
        setCall([](void* target, Arguments... arguments) {
            detail::deliver<decltype(Method)>(std::bind_front(Method, static_cast<T*>(target)),
                                              static_cast<Arguments>(arguments)...);
        });
        _target = const_cast<std::remove_const_t<T>*>(bound.object);
        _life = bound.object->life();
    }

    template <class Function>
    Callback(BoundFunction<Function> bound) : Callback(std::move(bound.function)) {
        _life = bound.owner->life();
    }

    template <class Function>
        requires(!std::is_same_v<std::remove_cvref_t<Function>, Callback> &&
                 (std::is_invocable_v<Function&, Arguments...> || requires { &Function::operator(); }))
    Callback(Function function) {
        setCall([](void* target, Arguments... arguments) {
            detail::deliver<Function>(*static_cast<Function*>(target), static_cast<Arguments>(arguments)...);
        });
        auto held = std::make_shared<Function>(std::move(function));
        _target = held.get();
        _held = std::move(held);
    }

    void operator()(Arguments... arguments) const {
        this->template call<Arguments...>(static_cast<Arguments>(arguments)...);
    }

private:
    void setCall(void (*call)(void*, Arguments...)) { _call = reinterpret_cast<void (*)()>(call); }
};

} // namespace platform
