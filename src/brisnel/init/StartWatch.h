#pragma once

#include "brisnel/error/ErrorHandlingService.h"
#include "platform/runtime/Timer.h"
#include "sorbel/display/view/MainViewManager.h"

namespace brisnel {

/// Tells the player when there is no screen and nothing gets on, though nothing has failed for good: such as a sign-in
/// that is refused again and again at the start, or somebody who has taken the screen away and forgotten the next one.
/// The alert goes when it gets on after all.
class StartWatch : public Described<StartWatch, Actor> {
public:
    void begin();

private:
    void watchDownloads();
    void onProgress();
    void look();
    void onStandstill();
    void tryAgain();

    Shared<ErrorHandlingService> _errors;
    Shared<MainViewManager> _views;
    /// Whether the first screen has come.
    bool _hasBegun = false;
    int _secondsOfSilence = 0;
    std::shared_ptr<Timer> _clock;
};

} // namespace brisnel
