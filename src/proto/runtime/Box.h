#pragma once

#include <memory>

namespace proto {

/// A value of its own on the heap, or none; copies copy the value. Unlike std::optional it can hold a class that is
/// still being defined, and is small while empty.
template <class T>
class Box {
public:
    Box() = default;
    Box(const Box& other) : _value(other ? std::make_unique<T>(*other) : nullptr) {}
    Box(Box&&) noexcept = default;
    Box& operator=(Box other) noexcept {
        _value = std::move(other._value);
        return *this;
    }

    explicit operator bool() const { return _value != nullptr; }
    T& operator*() { return *_value; }
    const T& operator*() const { return *_value; }
    void emplace() { _value = std::make_unique<T>(); }
    void reset() { _value.reset(); }

private:
    std::unique_ptr<T> _value;
};

} // namespace proto
