#pragma once

#include "platform/context/Bus.h"
#include "platform/core/Signal.h"
#include "platform/runtime/Alarm.h"
#include "sorbel/game/ScreenNavigationContext.h"

namespace brisnel {

/// Dialogs that come by themselves, such as that of a new level, come one after the other, and when nothing is in the
/// middle of something else:
///
///     _dialogs->show(DialogQueue::Place::levelUp, create<LevelUpDialogView>(levelUp));
///
/// Nobody has to know when that is. A machine holds the queue while it presents a spin, so a win is celebrated first;
/// during a change of screens it waits, too, and while the player looks at something that lies on the screen, such as
/// the album: that is only explained. No more than two come in a row, but for a new machine, which follows its level:
/// the others wait for the next spin or screen. What answers a touch doesn't belong here: it opens at once.
class DialogQueue : public Described<DialogQueue, Object> {
public:
    /// The order in which those come that wait at the same time. The last two end with the screen on which they were
    /// asked for. A hint lies over that screen, and the player plays on below it.
    enum class Place { bonusResults, levelUp, newSlot, tournamentWin, questReward, purchase, tutorial, hint, prompt };
    using Dialog = std::shared_ptr<UIDialogView>;
    using Opening = Callback<void(const Dialog& dialog)>;

    /// Nothing comes for as long as somebody keeps one.
    class Hold {
    public:
        Hold();
        ~Hold();
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;

    private:
        Shared<DialogQueue> _queue;
    };

    DialogQueue();

    /// A dialog that doesn't lie over everything is opened by the caller, when it is time.
    void show(Place place, Dialog dialog, Opening open = {});
    /// Takes back one of that place that still waits, for whoever has more to tell by now; none when there is no such.
    Dialog withdraw(Place place);
    /// Forgets those that wait: they are for somebody who doesn't play any more.
    void clear();
    /// The one that has come last; none when it has gone.
    const Dialog& shown() const { return _shown.dialog; }
    /// Whether one of that place waits or is open.
    bool has(Place place) const;
    /// Whether one is open or about to come that the player can't play on below. What is held back doesn't count.
    bool isBusy() const { return isOpen() ? _shown.place != Place::hint : isNextDue(); }
    /// Calls back when the queue isn't busy any more; at once, if that is so.
    void whenFree(Callback<void()> callback);

private:
    struct Entry {
        Place place = {};
        Dialog dialog;
        Opening open;
    };

    static bool endsWithScreen(const Entry& entry) { return entry.place >= Place::hint; }

    /// One that leaves is no longer in anybody's way.
    bool isOpen() const { return _shown.dialog && !_shown.dialog->isClosed(); }
    /// The one whose time it is; the end when there is none.
    std::vector<Entry>::const_iterator findNext() const;
    bool isNextDue() const { return findNext() != _waiting.end(); }
    /// After all have asked who are about to.
    void goOnSoon();
    void goOn();
    void showNext();
    void onScreenLeft();
    void onViewDisposed(View& view);

    /// In their order.
    std::vector<Entry> _waiting;
    /// Without a dialog when that has gone.
    Entry _shown;
    int _numHolds = 0;
    int _numInARow = 0;
    Alarm _next;
    Signal<> _freed;
    Shared<Bus> _bus;
    Shared<MainViewManager> _views;
    Shared<ScreenNavigationContext> _screens;
};

} // namespace brisnel
