/*
 * Keeps waiting dialogs sorted by place and opens them one at a time. Whatever may make room for
 * one, such as a released hold, a closed dialog or an entered screen, calls goOnSoon(), which sets
 * an alarm for goOn(). That checks the screens, opens what findNext() allows, and calls those who
 * wait in whenFree() once the queue isn't busy. When the shown dialog is disposed, its entry is
 * emptied and the round begins again.
 */
#include "brisnel/common/DialogQueue.h"

#include "brisnel/common/events/PlayerEvents.h"
#include "sorbel/game/ScreenNavigationEvents.h"

#include <algorithm>
#include <functional>

namespace brisnel {

DialogQueue::Hold::Hold() {
    ++_queue->_numHolds;
    // What comes after a hold begins a new row, so two dialogs may follow it.
    _queue->_numInARow = 0;
}

DialogQueue::Hold::~Hold() {
    --_queue->_numHolds;
    _queue->goOnSoon();
}

DialogQueue::DialogQueue() {
    View::signalViewDisposed.add(bound<&DialogQueue::onViewDisposed>(this));
    _views->rootView()->bindEvent(UIDialogViewManager::EVENT_LAST_DIALOG_CLOSED, bound<&DialogQueue::goOnSoon>(this));
    _screens->signalScreenLeft.add(bound<&DialogQueue::onScreenLeft>(this));
    _screens->signalScreenEntered.add(bound(this, [this](const std::string&, double) {
        _numInARow = 0;
        goOnSoon();
    }));
    _bus->on<PlayerReplaced>(bound(this, [this] {
        clear();
        // These callbacks were left for the replaced player and must not run for the next one.
        _freed.removeAll();
    }));
    _bus->on<ScreenFailed>(bound<&DialogQueue::goOnSoon>(this));
}

void DialogQueue::show(Place place, Dialog dialog, Opening open) {
    // Inserts behind those of the same place, so the list stays sorted and equals come in the
    // order they were asked for.
    const auto after = std::ranges::upper_bound(_waiting, place, {}, &Entry::place);
    _waiting.insert(after, {place, std::move(dialog), std::move(open)});
    goOnSoon();
}

DialogQueue::Dialog DialogQueue::withdraw(Place place) {
    const auto found = std::ranges::find(_waiting, place, &Entry::place);
    if (found == _waiting.end())
        return nullptr;
    const Dialog dialog = found->dialog;
    _waiting.erase(found);
    return dialog;
}

void DialogQueue::clear() {
    // onViewDisposed() erases from _waiting, so the loop runs over a list that has been moved out
    // of it.
    for (const Entry& entry : std::exchange(_waiting, {}))
        entry.dialog->dispose();
    // It still loads, or lies behind another one, and would come to somebody else; or it was taken out without an end,
    // and nothing would follow it.
    if (const Dialog shown = _shown.dialog; isOpen() && (!shown->isInFront() || !shown->parentView()))
        shown->dispose();
}

bool DialogQueue::has(Place place) const {
    return (isOpen() && _shown.place == place) || std::ranges::count(_waiting, place, &Entry::place) > 0;
}

std::vector<DialogQueue::Entry>::const_iterator DialogQueue::findNext() const {
    constexpr int mostInARow = 2;
    const UIDialogViewManager* const ofScreen = _views->currentScreenDialogManager();
    const bool isLooking = ofScreen && ofScreen->hasDialog();
    const auto next = std::ranges::find_if(
        _waiting, [&](const Entry& entry) { return !isLooking || entry.place == Place::tutorial; });
    if (next == _waiting.end() || _numHolds > 0)
        return _waiting.end();
    // _shown keeps its place after its dialog has gone. If a levelUp was the second in a row, a
    // newSlot may still come as the third.
    const bool isItsMachine = _shown.place == Place::levelUp && next->place == Place::newSlot;
    return _numInARow < mostInARow || isItsMachine ? next : _waiting.end();
}

void DialogQueue::whenFree(Callback<void()> callback) {
    if (isBusy())
        _freed.addOnce(std::move(callback));
    else
        callback();
}

void DialogQueue::goOnSoon() {
    // An alarm that is already set serves all who ask before it goes off.
    if (!_next.isSet())
        _next.set(0, bound<&DialogQueue::goOn>(this));
}

void DialogQueue::goOn() {
    // A screen can also end before it is known where to go: the player is loaded first.
    const bool hasScreenEnded = !_screens->getCurrentScreenKey().empty() && !_screens->hasScreen();
    if (_screens->isChangingScreen() || hasScreenEnded)
        return;
    if (!isOpen() && isNextDue())
        showNext();
    if (!isBusy())
        _freed.dispatch();
}

void DialogQueue::showNext() {
    const auto next = findNext();
    // Copied before the erase, which makes the iterator invalid.
    _shown = *next;
    _waiting.erase(next);
    ++_numInARow;
    const Dialog dialog = _shown.dialog;
    if (_shown.open)
        _shown.open(dialog);
    else
        _views->dialogManager().openDialogInBack(dialog);
}

/// Nobody knows on the next screen what they are about.
void DialogQueue::onScreenLeft() {
    // Those that stay move to the front in their old order, which show() and findNext() rely on.
    const auto ended = std::ranges::stable_partition(_waiting, std::not_fn(&endsWithScreen));
    // Taken out of _waiting before they are disposed, as onViewDisposed() changes that list too.
    const std::vector<Entry> gone(ended.begin(), ended.end());
    _waiting.erase(ended.begin(), ended.end());
    for (const Entry& entry : gone)
        entry.dialog->dispose();
    if (_shown.dialog && endsWithScreen(_shown))
        _shown.dialog->close();
}

/// Closed, or never made whole.
void DialogQueue::onViewDisposed(View& view) {
    constexpr double untilNextRowMs = 5000;
    if (_shown.dialog.get() == &view) {
        // The place is kept for findNext(), which lets a new machine follow its level.
        _shown = {.place = _shown.place};
        // The row ends after five quiet seconds. If it stood at 1 and another dialog has made it 2
        // since, the count is left alone.
        after(untilNextRowMs, bound(this, [this, row = _numInARow] {
                  if (!_shown.dialog && _waiting.empty() && row == _numInARow)
                      _numInARow = 0;
              }));
    } else if (std::erase_if(_waiting, [&](const Entry& entry) { return entry.dialog.get() == &view; }) == 0)
        return;
    goOnSoon();
}

} // namespace brisnel
