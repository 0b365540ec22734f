#pragma once

#include "platform/core/Callback.h"
#include "platform/core/Class.h"

#include <string>

namespace sorbel {

/// Brings the bytes of one asset.
class ResourceLoader : public Described<ResourceLoader, Object> {
public:
    /// Gives the bytes, each time and on any thread. Throws when they can't be read.
    using Bytes = std::function<std::string()>;

    /// A load ends with either of these; possibly inside load().
    Callback<void(Bytes)> onCompleted;
    Callback<void()> onFailed;
    /// Comes before the failure when nothing was heard for too long.
    Callback<void()> onTimedOut;

    virtual void load() = 0;
    /// Ends a load without an answer.
    virtual void stop() {}
};

} // namespace sorbel
