#pragma once

#include "brisnel/error/ErrorHandlingService.h"
#include "brisnel/google/GoogleGamesService.h"
#include "platform/runtime/Timer.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Tells the player when the start doesn't get on, though nothing has failed for good: such as a sign-in that is
/// refused again and again. The alert goes when the start gets on after all. When the first screen is there, the watch
/// has ended and is shared no longer.
class StartWatch : public Described<StartWatch, Actor> {
public:
    void begin();

private:
    void watchDownloads();
    void onProgress();
    void onStandstill();
    void askForGuest();
    void end();

    Shared<ErrorHandlingService> _errors;
    Shared<ScreenNavigationContext> _navigation;
    Shared<GoogleGamesService> _games;
    bool _isAskingForGuest = false;
    std::shared_ptr<Timer> _patience;
};

} // namespace brisnel
