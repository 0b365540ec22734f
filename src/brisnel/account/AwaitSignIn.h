#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/events/CoverEvents.h"
#include "brisnel/login/GoogleEvents.h"
#include "brisnel/login/LoginModel.h"

namespace brisnel {

/// Waits for a player who signs in elsewhere, and leads on under a cover. Nobody knows how long somebody types, so only
/// the player ends that: there, or by the button that comes here when there is no answer for a while.
inline void awaitSignIn(FirstEvent& outcome, const LoginOutcomes& outcomes, const std::function<void()>& next,
                        const std::function<void()>& giveUp) {
    constexpr double patienceMs = 20'000;
    const auto tellAndWait = [&outcome, outcomes, next, giveUp](auto sign) {
        return [&outcome, outcomes, next, giveUp, sign] {
            Shared<Bus>()->tell(sign);
            awaitSignIn(outcome, outcomes, next, giveUp);
        };
    };
    const auto coverAndGoOn = [next] {
        Shared<Bus>()->tell(OpenCover{});
        next();
    };
    outcome.wait({{outcomes.loggedIn, coverAndGoOn},
                  {outcomes.logInFailed, giveUp},
                  {WaitingCancelled::TYPE, giveUp},
                  {GoogleLoadStart::TYPE, tellAndWait(OpenCover{})}},
                 patienceMs, tellAndWait(OfferToCancel{}));
}

} // namespace brisnel
