#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/login/GoogleEvents.h"
#include "brisnel/login/IGoogleGamesService.h"

namespace brisnel {

/// Leads on when Google has proved anew who the player is. Its proofs are good for an hour. Who can go on with the old
/// one when there is no answer says so.
inline void renewGoogleProof(FirstEvent& outcome, const std::function<void()>& next,
                             const std::function<void()>& giveUp, const std::function<void()>& whenSilent = {}) {
    constexpr double longestMs = 10'000;
    outcome.wait({{GoogleTokenRefreshed::TYPE, next}, {GoogleTokenRefreshFailed::TYPE, giveUp}}, longestMs,
                 whenSilent ? whenSilent : giveUp);
    Shared<IGoogleGamesService>()->refreshAccessToken();
}

} // namespace brisnel
