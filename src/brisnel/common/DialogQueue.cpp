#include "brisnel/common/DialogQueue.h"

#include "sorbel/game/ScreenNavigationEvents.h"

using platform::bound;

namespace brisnel {

DialogQueue::Hold::Hold() {
    ++_queue->_numHolds;
    _queue->_numInARow = 0;
}

DialogQueue::Hold::~Hold() {
    --_queue->_numHolds;
    _queue->goOnSoon();
}

DialogQueue::DialogQueue() {
    sorbel::View::signalViewDisposed.add(bound<&DialogQueue::onViewDisposed>(this));
    _screens->signalScreenEntered.add(bound(this, [this](const std::string&, double) {
        _numInARow = 0;
        goOnSoon();
    }));
    _bus->on<sorbel::ScreenFailed>(bound<&DialogQueue::goOnSoon>(this));
}

void DialogQueue::show(Place place, std::shared_ptr<sorbel::UIDialogView> dialog) {
    _waiting.emplace(place, std::move(dialog));
    goOnSoon();
}

void DialogQueue::clear() {
    for (const auto& [place, dialog] : std::exchange(_waiting, {}))
        dialog->dispose();
}

void DialogQueue::whenFree(platform::Callback<void()> callback) {
    if (isBusy())
        _freed.addOnce(std::move(callback));
    else
        callback();
}

void DialogQueue::goOnSoon() {
    if (!_next)
        _next = platform::after(0, bound<&DialogQueue::goOn>(this));
}

void DialogQueue::goOn() {
    _next = nullptr;
    if (_shown || _screens->isChangingScreen())
        return;
    if (!isBusy()) {
        _freed.dispatch();
        return;
    }
    ++_numInARow;
    _shown = _waiting.extract(_waiting.begin()).mapped();
    _views->dialogManager().openDialogInBack(_shown);
}

/// Closed, or never made whole.
void DialogQueue::onViewDisposed(sorbel::View& view) {
    const auto waiting = std::ranges::find(_waiting, &view, [](const auto& entry) { return entry.second.get(); });
    if (waiting != _waiting.end())
        _waiting.erase(waiting);
    else if (_shown.get() == &view)
        _shown = nullptr;
    else
        return;
    goOnSoon();
}

} // namespace brisnel
