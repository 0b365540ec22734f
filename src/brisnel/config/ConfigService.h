#pragma once

#include "platform/runtime/Wish.h"
#include "proto/runtime/Message.h"
#include "sorbel/display/widget/UnfinishedTap.h"

#include <deque>
#include <functional>

namespace brisnel {

/// Serves the named configurations that the server's index lists, from memory, from the disk or from the server.
class ConfigService {
public:
    virtual ~ConfigService() = default;

    /// Delivers the configuration, at once or later. It is shared by all who ask for it.
    ///
    /// Whoever can do without it gives onFailure, which is called as soon as it can't be had. For all others the
    /// service tries again, and tells the player when that doesn't help; one that doesn't exist is an
    /// std::invalid_argument.
    template <class T>
    void getConfig(const std::string& name, Callback<void(std::shared_ptr<const T>)> onSuccess,
                   Callback<void()> onFailure = nullptr) {
        request(
            name, proto::typeOf<T>(),
            [onSuccess = std::move(onSuccess), tap = UnfinishedTap::current](const proto::AnyMessage& message) {
                const UnfinishedTap::Answer answer(tap);
                onSuccess(message.as<T>());
            },
            std::move(onFailure));
    }

    /// Delivers one that the game can do without for a while, but not for the whole run: it is asked for until it can
    /// be had, and the player hears nothing of that.
    template <class T>
    void awaitConfig(const std::string& name, Callback<void(std::shared_ptr<const T>)> onLoaded) {
        std::shared_ptr<Wish>& wish = _awaited.emplace_back();
        wish = create<Wish>([this, name, &wish, onLoaded = std::move(onLoaded)] {
            const auto grant = [&wish, onLoaded](std::shared_ptr<const T> config) {
                if (!wish->isOpen())
                    return;
                wish->granted();
                onLoaded(std::move(config));
            };
            getConfig<T>(name, grant, [&wish] { wish->refused(); });
        });
        wish->begin();
    }

protected:
    using Delivery = std::function<void(const proto::AnyMessage&)>;
    virtual void request(const std::string& name, const proto::Type& type, Delivery onSuccess,
                         Callback<void()> onFailure) = 0;

private:
    /// Each keeps its place.
    std::deque<std::shared_ptr<Wish>> _awaited;
};

} // namespace brisnel
