#pragma once

#include "platform/context/Bus.h"
#include "platform/core/Signal.h"
#include "platform/runtime/Timer.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Dialogs that come by themselves, such as that of a new level, come one after the other, and when nothing is in the
/// middle of something else:
///
///     _dialogs->show(DialogQueue::Place::levelUp, create<LevelUpDialogView>(levelUp));
///
/// Nobody has to know when that is. A machine holds the queue while it presents a spin, so a win is celebrated first;
/// during a change of screens it waits, too. No more than two come in a row: the others wait for the next spin or
/// screen. What the player opens doesn't belong here.
class DialogQueue : public platform::Described<DialogQueue, platform::Object> {
public:
    /// The order in which those come that wait at the same time.
    enum class Place { levelUp, newSlot, tournamentWin, questReward, tutorial, prompt };

    /// Nothing comes for as long as somebody keeps one.
    class Hold {
    public:
        Hold();
        ~Hold();
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;

    private:
        platform::Shared<DialogQueue> _queue;
    };

    DialogQueue();

    void show(Place place, std::shared_ptr<sorbel::UIDialogView> dialog);
    /// Forgets those that wait: they are for somebody who doesn't play any more.
    void clear();
    /// The one that has come last; none when it has gone.
    const std::shared_ptr<sorbel::UIDialogView>& shown() const { return _shown; }
    /// Whether one is open or about to come. What is held back doesn't count.
    bool isBusy() const { return _shown || (!_waiting.empty() && _numHolds == 0 && _numInARow < mostInARow); }
    /// Calls back when the queue isn't busy any more; at once, if that is so.
    void whenFree(platform::Callback<void()> callback);

private:
    static constexpr int mostInARow = 2;

    /// After all have asked who are about to.
    void goOnSoon();
    void goOn();
    void onViewDisposed(sorbel::View& view);

    std::multimap<Place, std::shared_ptr<sorbel::UIDialogView>> _waiting;
    std::shared_ptr<sorbel::UIDialogView> _shown;
    int _numHolds = 0;
    int _numInARow = 0;
    std::shared_ptr<platform::Timer> _next;
    platform::Signal<> _freed;
    platform::Shared<platform::Bus> _bus;
    platform::Shared<sorbel::MainViewManager> _views;
    platform::Shared<sorbel::ScreenNavigationContext> _screens;
};

} // namespace brisnel
