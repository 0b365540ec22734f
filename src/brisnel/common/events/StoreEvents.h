#pragma once

#include "sorbel/core/EventOf.h"

namespace brisnel {

/// Opens the store at a tab. With one that there isn't, the store lets the player choose.
struct ShowStore {
    static constexpr const char* TYPE = "StoreEvents_showStore";
    static constexpr int COINS = 0;
    static constexpr int DIAMONDS = 1;
    int tab = COINS;

    void read(const platform::Record& data) { tab = static_cast<int>(data.get("tab").integer()); }
};

} // namespace brisnel
