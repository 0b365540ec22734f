#pragma once

#include "proto/runtime/Message.h"

#include <stdexcept>

namespace server {

/// What has come in a request can't be understood, or isn't allowed. The client is told so, and doesn't ask for it
/// again. Anything else that can't be read is the server's own fault.
struct BadRequest : std::runtime_error {
    using runtime_error::runtime_error;
};

template <class T>
T readRequest(const std::string& bytes) try {
    return proto::read<T>(bytes);
} catch (const proto::Error& error) {
    throw BadRequest(error.what());
}

} // namespace server
