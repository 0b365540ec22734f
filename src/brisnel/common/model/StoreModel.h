#pragma once

#include "platform/core/Class.h"

namespace brisnel {

/// What others have to know of the store.
struct StoreModel : Described<StoreModel, Object> {
    /// A device's store may cover the game while it asks for the payment, and so pause it.
    bool storeOpen = false;
};

} // namespace brisnel
