#pragma once

#include "proto/runtime/Message.h"

#include <functional>

namespace brisnel {

/// Serves the named configurations that the server's index lists, from memory, from the disk or from the server.
class ConfigService {
public:
    virtual ~ConfigService() = default;

    /// Delivers the configuration, at once or later. It is shared by all who ask for it, and none when it can't be
    /// read. Throws std::invalid_argument when the index has no such name. Without onFailure the service tells the
    /// player and tries again.
    template <class T>
    void getConfig(const std::string& name, std::function<void(std::shared_ptr<const T>)> onSuccess,
                   std::function<void()> onFailure = nullptr) {
        request(
            name, proto::typeOf<T>(),
            [onSuccess = std::move(onSuccess)](const proto::AnyMessage* message) {
                onSuccess(message ? message->as<T>() : nullptr);
            },
            std::move(onFailure));
    }

protected:
    using Delivery = std::function<void(const proto::AnyMessage*)>;
    virtual void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                         std::function<void()> onFailure) = 0;
};

} // namespace brisnel
