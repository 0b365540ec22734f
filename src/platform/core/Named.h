#pragma once

#include "platform/core/Layers.h"

#include <algorithm>
#include <cstddef>

namespace platform {

/// A text that a type can be made with.
template <std::size_t size>
struct Literal {
    char text[size];
    consteval Literal(const char (&literal)[size]) { std::copy_n(literal, size, text); }
};

/// An event that has nothing to tell but that it happened:
///
///     struct GamePaused : Named<"GameEvents_paused"> {};
template <Literal name>
struct Named {
    static constexpr const char* TYPE = name.text;
};

} // namespace platform
