#pragma once

#include "brisnel/common/DialogQueue.h"
#include "platform/context/Bus.h"

/// Sees to it that the dialogs over all screens come one at a time, and that those that nobody has asked for come no
/// more than two in a row and not before a win has been celebrated.
class DialogWatch {
public:
    explicit DialogWatch(platform::Bus& bus);

    /// Throws when something is wrong. To be called after each frame.
    void look();

private:
    bool _isSpinPresented = true;
    int _numInARow = 0;
    int _numCrowdedFrames = 0;
    /// When one of those was there that nobody has asked for, on the game's clock.
    double _lastSeen = 0;
    std::shared_ptr<sorbel::UIDialogView> _last;
    platform::Shared<brisnel::DialogQueue> _queue;
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};
