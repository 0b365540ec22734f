/*
 * Judges by the session and two intervals whether changes can go out, and whether it is time.
 * Until configure has run, canCommit refuses and shouldCommit finds no reason.
 */
#include "brisnel/save/SaveServiceAwareBehavior.h"

#include "brisnel/common/auth/AuthService.h"
#include "platform/core/Log.h"

namespace brisnel {

void SaveServiceAwareBehavior::configure(const proto::SaveIntervalConfig& intervals, const AuthService& session) {
    _session = &session;
    _sizeInterval = intervals.transactionsBetweenSavesInterval;
    _timeIntervalMs = 1000. * intervals.secondsBetweenSavesInterval;
    restartTimer();
}

bool SaveServiceAwareBehavior::canCommit() const {
    if (!_session)
        logDebug("Cannot commit because not configured!");
    else if (_session->state() != AuthStates::AUTHORIZED)
        logDebug("Cannot commit because not authorized!");
    else
        return true;
    return false;
}

bool SaveServiceAwareBehavior::shouldCommit(std::size_t changes, double msSinceCommit) const {
    // Either reason is enough, and an interval of 0 switches its own off. With 20 changes and 30
    // seconds, 20 changes after 5 seconds will do, and so will 30 seconds with fewer.
    return (_timeIntervalMs > 0 && msSinceCommit >= _timeIntervalMs) || (_sizeInterval > 0 && changes >= _sizeInterval);
}

void SaveServiceAwareBehavior::restartTimer() {
    // The old timer goes first, so none is left when the new interval is 0.
    _timer.reset();
    if (_timeIntervalMs <= 0)
        return;
    _timer = create<Timer>(_timeIntervalMs);
    _timer->fired.add([this] { timePassed.dispatch(); });
    _timer->start();
}

} // namespace brisnel
