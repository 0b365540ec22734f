#pragma once

#include "brisnel/common/FirstEvent.h"
#include "brisnel/common/SaveService.h"
#include "platform/core/Named.h"

namespace brisnel {

struct EverythingSaved : Named<"LoginEvent_everythingSaved"> {};
struct NotEverythingSaved : Named<"LoginEvent_notEverythingSaved"> {};

/// Whichever account is played next, the server first has all that this one has won.
inline void saveFirst(FirstEvent& outcome, std::function<void()> next, const std::function<void()>& giveUp) {
    constexpr double longestSaveMs = 20'000;
    outcome.wait({{EverythingSaved::TYPE, std::move(next)}, {NotEverythingSaved::TYPE, giveUp}}, longestSaveMs, giveUp);
    Shared<SaveService>()->syncSaveToServer(SaveService::Reload::never, [](SaveService::Sync result) {
        if (result == SaveService::Sync::sent)
            Shared<Bus>()->tell(EverythingSaved{});
        else
            Shared<Bus>()->tell(NotEverythingSaved{});
    });
}

} // namespace brisnel
