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
    // In place of the offer, if it has come.
    const auto cover = [] {
        const Shared<Bus> bus;
        bus->tell(CloseCover{});
        // The sheet that the player has just left was as dark around.
        bus->tell(OpenCover{.isDarkAtOnce = true});
    };
    const auto coverAndGoOn = [cover, next] {
        cover();
        next();
    };
    const auto coverAndWait = [cover, &outcome, outcomes, next, giveUp] {
        cover();
        awaitSignIn(outcome, outcomes, next, giveUp);
    };
    const std::vector<FirstEvent::Way> ways{{outcomes.loggedIn, coverAndGoOn},
                                            {outcomes.logInFailed, giveUp},
                                            {WaitingCancelled::TYPE, giveUp},
                                            {GoogleLoadStart::TYPE, coverAndWait}};
    outcome.wait(ways, patienceMs, [&outcome, ways] {
        Shared<Bus>()->tell(OfferToCancel{});
        outcome.waitForPlayer(ways);
    });
}

} // namespace brisnel
