#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/login/GoogleEvents.h"
#include "brisnel/login/IGoogleGamesService.h"

namespace brisnel {

/// Leads on when Google has proved anew who the player is. Its proofs are good for an hour.
inline void renewGoogleProof(FirstEvent& outcome, const std::function<void()>& next,
                             const std::function<void()>& giveUp) {
    constexpr double longestMs = 10'000;
    outcome.wait({{GoogleTokenRefreshed::TYPE, next}, {GoogleTokenRefreshFailed::TYPE, giveUp}}, longestMs, giveUp);
    Shared<IGoogleGamesService>()->refreshAccessToken();
}

} // namespace brisnel
