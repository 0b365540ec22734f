#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Named.h"

namespace brisnel {

struct EverythingSaved : Named<"LoginEvent_everythingSaved"> {};
struct NotEverythingSaved : Named<"LoginEvent_notEverythingSaved"> {};

/// Nobody gives up a save that gets on, however many changes there are.
inline void awaitSaved(FirstEvent& outcome, const std::function<void()>& next, const std::function<void()>& giveUp) {
    constexpr double longestStandstillMs = 20'000;
    const auto waitOn = [&outcome, next, giveUp] { awaitSaved(outcome, next, giveUp); };
    outcome.wait({{EverythingSaved::TYPE, next}, {NotEverythingSaved::TYPE, giveUp}, {ChangesSaved::TYPE, waitOn}},
                 longestStandstillMs, giveUp);
}

/// Whichever account is played next, the server first has all that this one has won.
inline void saveFirst(FirstEvent& outcome, const std::function<void()>& next, const std::function<void()>& giveUp) {
    awaitSaved(outcome, next, giveUp);
    Shared<SaveService>()->syncSaveToServer([](SaveService::Sync result) {
        if (result == SaveService::Sync::sent)
            Shared<Bus>()->tell(EverythingSaved{});
        else
            Shared<Bus>()->tell(NotEverythingSaved{});
    });
}

} // namespace brisnel
