#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaFile.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/context/Bus.h"
#include "platform/runtime/Wish.h"

namespace brisnel {

/// Sends the changes to the game server, some at a time, and keeps them on the disk until it has accepted them.
///
/// The server counts the saves that it has accepted, and refuses one that builds on an older count: then another device
/// has saved in between. What was sent is repeated unchanged until there is an answer, also in the next run of the
/// game, so that the server knows it again when only its answer was lost.
class ChangelistSaveService : public Described<ChangelistSaveService, SaveService> {
public:
    void batchChange(const proto::Change& change) override;
    bool isSaveToServerInProgress() const override { return _isInProgress; }
    bool shouldCommit() const override;
    bool commitToServer() override;
    void syncSaveToServer(Reload reload, SyncCallback callback) override;

protected:
    void onCreated() override;

private:
    /// Turns to the account of the player who is there now, if it is another one, and to what is left of it here.
    void followAccount();
    /// Adds what an earlier run has left, which comes before all that was recorded since. Tried again until it works.
    void readFiles();
    bool canCommit() const;
    void send();
    void ask();
    void onCommitSuccess(int httpStatus);
    void onCommitFailed(int httpStatus);
    void endCommit();
    /// Another device has the account, or has saved.
    void onConflict();
    /// The server can't read what was sent.
    void setAside();
    /// Gives it up. The player hears of it once, when it is known that all the rest has been saved.
    void loseSent(const char* reason);
    void tellLoss();
    /// One that has changed the player meanwhile has the state that counts.
    void lookForOtherDevices();
    bool isAllSent() const { return !_areFilesUnread && _sent.empty() && _local.empty(); }
    bool isAwaited() const { return _loader || !_syncs.empty(); }
    /// Sends what there is, or else answers those who wait for it.
    void sendForSyncs();
    void answerSyncs();
    void tellSyncs(Sync result);

    /// Brings the files up to date. What they hold outlasts the end of the game at once, and a loss of power in a
    /// moment. False when the disk doesn't take them.
    bool store();

    void checkDisk();
    void onPause();
    void onResume();
    void report(const char* event) { _analytics->submitEventWithAutoParameters(event, {"timestamp"}); }

    Shared<Bus> _bus;
    Shared<BrisnelFilePaths> _paths;
    Shared<PlayerStatsModel> _stats;
    Shared<OrxId> _orxId;
    Shared<SaveServiceAwareBehavior> _policy;
    Shared<AnalyticsService> _analytics;

    /// Whose changes these are.
    std::string _account;
    /// Those that were sent and not accepted yet, and those that wait.
    EncodedChanges _sent;
    EncodedChanges _local;
    /// What the first of them build on.
    std::int32_t _revision = 0;

    SaveDeltaFile _localFile{SaveDeltaFile::Kind::local, _paths->appDataDirectory(), ""};
    SaveDeltaFile _serverFile{SaveDeltaFile::Kind::server, _paths->appDataDirectory(), ""};

    /// Whether the system hasn't let them be read yet. Until then they stay as they are.
    bool _areFilesUnread = false;

    /// Whether the disk itself has the file of what was sent. Until then the other file has that, too.
    bool _isSentSafe = false;

    bool _isInProgress = false;
    /// Whether the last commit has: from then on, only the time counts.
    bool _hasFailed = false;
    bool _isPaused = false;
    int _attempt = 0;
    double _lastCommitTime = 0;
    /// Who leaves the account, and who has loaded it and waits until everything is sent.
    std::vector<SyncCallback> _syncs;
    SyncCallback _loader;
    /// What the server can't read.
    EncodedChanges _refused;
    /// Why some changes were given up; none when the player knows.
    const char* _loss = nullptr;
    /// Whether the server has got changes since the player was loaded.
    bool _isReloadNeeded = false;
    /// The question for what other devices have done.
    const std::shared_ptr<Wish> _revisions = create<Wish>(bound<&ChangelistSaveService::lookForOtherDevices>(this));
    /// Tries again while someone waits, since the policy may not.
    std::shared_ptr<Timer> _syncTimer = create<Timer>(15'000);
};

} // namespace brisnel
