#include "play/DialogWatch.h"

#include "brisnel/common/events/MachineEvents.h"
#include "brisnel/progression/LevelUpNewSlotDialogView.h"
#include "platform/runtime/Clock.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"

#include <fmt/format.h>

using namespace brisnel;
using namespace sorbel;

DialogWatch::DialogWatch(platform::Bus& bus) {
    bus.on<SpinStarted>([this] {
        // What has come in this frame came first.
        look();
        _isSpinPresented = false;
        _numInARow = 0;
    });
    for (const char* const end : {SpinSequenceEnded::TYPE, MachineLeft::TYPE})
        bus.addEventListener(end, [this] { _isSpinPresented = true; });
    _screens->signalScreenEntered.add([this] { _numInARow = 0; });
}

void DialogWatch::look() {
    // Else everything stands still, and nobody sees it.
    if (!DisplayGlobalContext::screenManager().stage().renderer().isReady())
        return;
    const auto dialogs = _views->dialogManager().rootView()->getChildViewsByClass<UIDialogView>();
    const auto isSeen = [](const auto& dialog) { return dialog->isInitialized() && dialog->element()->isVisible(); };
    std::vector<std::string> seen;
    for (const auto& dialog : dialogs)
        if (isSeen(dialog))
            seen.push_back(dialog->name());
    // One that closes can play to its end under the next.
    constexpr int mostFrames = 90;
    _numCrowdedFrames = seen.size() > 1 ? _numCrowdedFrames + 1 : 0;
    if (_numCrowdedFrames > mostFrames)
        throw std::runtime_error(fmt::format("these dialogs lie over each other: {}", fmt::join(seen, ", ")));

    constexpr int mostInARow = 2;
    // Nobody looks while the game is in the background.
    constexpr double msUntilNextRow = 4800;
    const double now = platform::Clock::current().sinceStart();
    const bool isRowOver = now - _lastSeen > msUntilNextRow;
    if (_queue->shown())
        _lastSeen = now;
    // Whoever opens a dialog of the screen is no longer being told one thing after the other.
    const sorbel::UIDialogViewManager* const ofScreen = _views->currentScreenDialogManager();
    if (isRowOver || (ofScreen && ofScreen->numVisibleDialogs() > 0))
        _numInARow = 0;
    if (_queue->shown() == _last)
        return;
    _last = _queue->shown();
    if (!_last)
        return;
    if (!_isSpinPresented)
        throw std::runtime_error(_last->name() + " comes before the end of a spin");
    const bool isNewMachine = std::dynamic_pointer_cast<LevelUpNewSlotDialogView>(_last) != nullptr;
    if (++_numInARow > mostInARow + isNewMachine)
        throw std::runtime_error(_last->name() + " is one dialog too many");
}
