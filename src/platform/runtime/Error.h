#pragma once

#include "platform/core/Layers.h"

#include <stdexcept>
#include <string>

namespace platform {

/// An error of the game's own, with the number and the kind that reports name it by.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& message, int number = 0, std::string kind = "Error")
        : std::runtime_error(message), _number(number), _kind(std::move(kind)) {}

    int number() const { return _number; }
    const std::string& kind() const { return _kind; }

private:
    int _number;
    std::string _kind;
};

} // namespace platform
