#pragma once

#include <stdexcept>

namespace proto {

/// Bytes or text that are no message of the wanted kind.
class Error : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

} // namespace proto
