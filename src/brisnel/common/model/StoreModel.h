#pragma once

#include "platform/core/Class.h"

namespace brisnel {

/// What others have to know of the store.
struct StoreModel : Described<StoreModel, Object> {
    /// From the wish for it until it has gone. A device's store may cover the game while it asks for the payment, and
    /// so pause it.
    bool isStoreOpen() const { return !store.expired(); }

    std::weak_ptr<const Object> store;
};

} // namespace brisnel
