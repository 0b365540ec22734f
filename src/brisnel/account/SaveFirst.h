#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Named.h"

namespace brisnel {

struct EverythingSaved : Named<"LoginEvent_everythingSaved"> {};

/// Whichever account is played next, this one first has all that it has won. The save service waits for a server that
/// is gone, but a player who can't do anything meanwhile doesn't.
inline void saveFirst(FirstEvent& outcome, std::function<void()> next, const std::function<void()>& giveUp) {
    constexpr double longestSaveMs = 20'000;
    outcome.wait({{EverythingSaved::TYPE, std::move(next)}, {SavingFailed::TYPE, giveUp}}, longestSaveMs, giveUp);
    Shared<SaveService>()->syncSaveToServer(SaveService::Reload::never, [] { Shared<Bus>()->tell(EverythingSaved{}); });
}

} // namespace brisnel
