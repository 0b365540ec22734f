#pragma once

namespace brisnel {

/// The wallet has been loaded.
struct WalletLoaded {
    static constexpr const char* TYPE = "GetPlayerSuccess";
};
/// All that the player has and has reached is there, at the start and whenever it was loaded anew.
struct PlayerLoaded {
    static constexpr const char* TYPE = "GetPlayerStatsSuccess";
};

} // namespace brisnel
