#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/save/SaveDeltaFile.h"
#include "platform/context/Injector.h"
#include "platform/runtime/Alarm.h"

#include <optional>

namespace brisnel {

/// What an account has won and done on this device and the server hasn't accepted yet. From the moment that a change is
/// recorded, it outlasts the end of the game.
///
/// One file has what was sent, another one what waits behind it, and also what was sent until the disk itself has the
/// first one: so a loss of power can't take both. The second is always written first, and what both have counts once.
/// So wherever the game ends, no change is missing, and none comes twice.
class ChangeJournal : public Described<ChangeJournal, Object> {
public:
    explicit ChangeJournal(std::string account) : _account(std::move(account)) {}

    const std::string& account() const { return _account; }
    /// Whether it is known what an earlier run has left. The system may not tell at once.
    bool isRead() const { return _isRead; }
    /// It is known by now.
    Signal<> read;

    /// Adds a change behind all others. The first builds on that revision of the player's state.
    void record(const proto::Change& change, std::int32_t revision);

    bool isEmpty() const { return !isSending() && countWaiting() == 0; }
    /// How many weren't sent yet.
    std::size_t countWaiting() const { return _waiting.changes().size() - _numShared; }

    /// Whether something was sent and not accepted yet. It is repeated unchanged until there is an answer.
    bool isSending() const { return !sent().empty(); }
    const EncodedChanges& sent() const { return _sent.changes(); }
    std::int32_t sentRevision() const { return _sent.revision(); }

    /// Takes the next changes to be sent, unless there are some already. False when there are none.
    bool take(std::size_t most);
    /// Has the disk itself take what is sent, as well as it can, and then calls back.
    void secure(Callback<void()> completed);
    void onAccepted();

    /// Gives up everything when it builds on an older revision: another device has saved since, so that it can't count
    /// any more. What waits builds on what was sent, and goes with it.
    void giveUpBefore(std::int32_t revision);
    /// The player goes on from there. Answers with what is missing.
    EncodedChanges settle(const proto::PlayerStats& progress);
    /// Whether that is what the player had after what was sent.
    bool hasArrived(const proto::PlayerStats& progress) const;

    /// What the player has to be told.
    enum class Loss { none, givenUp, unreadable };
    /// That which wasn't told yet.
    Loss takeLoss() { return std::exchange(_loss, Loss::none); }

    /// Brings the files up to date. What they hold outlasts the end of the game at once, and a loss of power in a
    /// moment. False when the disk doesn't take them.
    bool store();
    void syncLater() const;

protected:
    void onCreated() override { readFiles(); }

private:
    /// All that was sent and that waits.
    EncodedChanges changes() const;
    /// What wasn't sent yet.
    EncodedChanges waiting() const;
    void readFiles();
    /// None as long as the system doesn't tell.
    std::optional<SaveDelta> recall(SaveDeltaFile& file) const;
    /// Takes what was sent out of the file of what waits.
    void release();
    void noteLoss(const EncodedChanges& changes);

    const std::string _account;
    Shared<BrisnelFilePaths> _paths;
    Shared<AnalyticsService> _analytics;
    SaveDeltaFile _sent{SaveDeltaFile::Kind::server, _paths->appDataDirectory(), _account};
    SaveDeltaFile _waiting{SaveDeltaFile::Kind::local, _paths->appDataDirectory(), _account};
    /// How many of the first that wait were sent, too.
    std::size_t _numShared = 0;

    bool _isRead = false;
    Alarm _nextAttempt;
    Loss _loss = Loss::none;
};

} // namespace brisnel
