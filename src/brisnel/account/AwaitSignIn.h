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
    const auto underCover = [](const std::function<void()>& goOn) {
        return [goOn] {
            const Shared<Bus> bus;
            // In place of the offer, if it has come.
            bus->tell(CloseCover{});
            // The sheet that the player has just left was as dark around.
            bus->tell(OpenCover{.isDarkAtOnce = true});
            goOn();
        };
    };
    const auto waitOn = [&outcome, outcomes, next, giveUp] { awaitSignIn(outcome, outcomes, next, giveUp); };
    const std::vector<FirstEvent::Way> ways{{outcomes.loggedIn, underCover(next)},
                                            {outcomes.logInFailed, underCover(giveUp)},
                                            {WaitingCancelled::TYPE, giveUp},
                                            {GoogleLoadStart::TYPE, underCover(waitOn)}};
    outcome.wait(ways, patienceMs, [&outcome, ways] {
        Shared<Bus>()->tell(OfferToCancel{});
        outcome.waitForPlayer(ways);
    });
}

} // namespace brisnel
