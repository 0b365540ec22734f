#pragma once

#include "brisnel/common/BrisnelFilePaths.h"
#include "brisnel/common/SaveService.h"
#include "brisnel/common/analytics/AnalyticsService.h"
#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/SaveDeltaFile.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/context/Bus.h"

namespace brisnel {

/// Sends the changes to the game server, some at a time, and keeps them on the disk until it has accepted them.
///
/// The server counts the saves that it has accepted, and refuses one that builds on an older count. What was sent is
/// repeated unchanged until there is an answer, so that the server knows it again when only its answer was lost. After
/// the game has ended in the middle of it, the files' revisions tell whether the server had accepted it.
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
    /// Someone who waits for everything to be sent.
    struct Waiting {
        SyncCallback callback;
        bool isReloadNeeded;
    };

    /// Turns to the account of the player who is there now, if it is another one.
    void followAccount();
    bool canCommit() const;
    void send();
    void onCommitSuccess(int httpStatus);
    void onCommitFailed(int httpStatus);
    void endCommit();
    /// One that has saved meanwhile has the player's state.
    void lookForOtherDevices();
    bool isAllSent() const { return _sent.empty() && _local.empty(); }
    /// Sends what there is, or else answers those who wait for it.
    void sendForSyncs();
    /// Answers those who wait, unless they need something sent that can't be sent now.
    void answerSyncs();

    /// Brings the files up to date.
    void store(files::Durable durable);
    bool store(SaveDeltaFile& file, const EncodedChanges& changes, std::int32_t version, files::Durable durable);
    /// Takes over what an earlier run has left.
    void replay();
    void clear();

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

    /// Whose changes these are. Those from before the first sign-in belong to whoever signs in.
    std::string _account;
    /// Those that wait, and those that were sent and not accepted yet, with the revision that they build on.
    EncodedChanges _local;
    EncodedChanges _sent;
    std::int32_t _revision = 0;

    SaveDeltaFile _localFile{SaveDeltaFile::Kind::local, _paths->appDataDirectory(), ""};
    SaveDeltaFile _serverFile{SaveDeltaFile::Kind::server, _paths->appDataDirectory(), ""};
    /// Whether the files are still those of an earlier run. Until they are read, nothing is written over them.
    bool _hasEarlierChanges = false;
    bool _isDiskLow = false;

    bool _isInProgress = false;
    /// Whether the last commit has: from then on, only the time counts.
    bool _hasFailed = false;
    bool _isPaused = false;
    int _attempt = 0;
    double _lastCommitTime = 0;
    std::vector<Waiting> _syncs;
    /// Tries again while someone waits, since the policy may not.
    std::shared_ptr<Timer> _syncTimer = create<Timer>(15'000);
};

} // namespace brisnel
