/*
 * Keeps the alerts in a line whose front one is on the screen, and shows the next when that one is
 * answered or withdrawn.
 */
#include "brisnel/screens/dialogs/AlertQueue.h"

#include <algorithm>

namespace brisnel {

void AlertQueue::onCreated() {
    _bus->on(bound<&AlertQueue::withdraw>(this));
}

void AlertQueue::add(const Alert& alert) {
    _alerts.push_back(alert);
    if (_alerts.size() == 1)
        show(shown());
}

void AlertQueue::showNext() {
    _alerts.pop_front();
    if (!_alerts.empty())
        show(shown());
}

void AlertQueue::withdraw(const WithdrawNativeAlert& event) {
    if (_alerts.empty())
        return;
    const auto isWithdrawn = [&](const auto& alert) { return alert.owner == event.owner; };
    // Leaves out the front alert, which is on the screen and has to be hidden first.
    _alerts.erase(std::remove_if(_alerts.begin() + 1, _alerts.end(), isWithdrawn), _alerts.end());
    if (isWithdrawn(shown()) && hide())
        showNext();
}

} // namespace brisnel
