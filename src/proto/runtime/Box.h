#pragma once

#include <utility>

namespace proto {

/// A value of its own on the heap, or none; copies copy the value. Unlike std::optional it can hold a class that is
/// still being defined, and is small while empty.
template <class T>
class Box {
public:
    Box() = default;
    Box(const Box& other) : _value(other ? new T(*other) : nullptr) {}
    Box(Box&& other) noexcept : _value(std::exchange(other._value, nullptr)) {}
    ~Box() { delete _value; }
    Box& operator=(Box other) noexcept {
        std::swap(_value, other._value);
        return *this;
    }

    explicit operator bool() const { return _value != nullptr; }
    T& operator*() { return *_value; }
    const T& operator*() const { return *_value; }
    void emplace() {
        reset();
        _value = new T();
    }
    void reset() { delete std::exchange(_value, nullptr); }

private:
    // Hundreds of fields are boxes, and a std::unique_ptr for each takes the compiler much longer.
    T* _value = nullptr;
};

} // namespace proto
