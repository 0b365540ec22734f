#pragma once

#include "platform/runtime/Timer.h"
#include "proto/Bootstrap.h"

namespace brisnel {

class AuthService;

/// Says when changes are sent: as often as the server wants it, and only while there is a session.
class SaveServiceAwareBehavior : public Described<SaveServiceAwareBehavior, Object> {
public:
    /// From now on changes may be sent. An interval that the server doesn't name is never over.
    void configure(const proto::SaveIntervalConfig& intervals, const AuthService& session);

    bool canCommit() const;
    /// Whether so many changes, or the time since the last commit, are a reason to send.
    bool shouldCommit(std::size_t changes, double msSinceCommit) const;
    /// How many changes are sent at once at the most; 0 for all.
    std::size_t sizeInterval() const { return _sizeInterval; }

    /// Begins the time interval anew.
    void restartTimer();
    /// The time interval is over, again and again.
    Signal<> timePassed;

private:
    /// Owns the save service, which owns this.
    const AuthService* _session = nullptr;
    std::size_t _sizeInterval = 0;
    double _timeIntervalMs = 0;
    std::shared_ptr<Timer> _timer;
};

} // namespace brisnel
