#pragma once

#include "brisnel/common/SaveService.h"
#include "brisnel/common/auth/StoredCredentials.h"
#include "brisnel/common/events/ServerEvents.h"
#include "brisnel/common/model/PlayerStatsModel.h"
#include "brisnel/save/ChangeJournal.h"
#include "brisnel/save/SaveServiceAwareBehavior.h"
#include "platform/context/Bus.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Wish.h"

namespace brisnel {

/// Brings the changes to the game server, some at a time.
///
/// The server counts the saves that it has accepted, and refuses one that builds on an older count: then another device
/// has saved in between. What was sent is repeated unchanged until there is an answer, also in the next run of the
/// game, so that the server knows it again when only its answer was lost.
class ChangelistSaveService : public Described<ChangelistSaveService, SaveService> {
public:
    void batchChange(const proto::Change& change) override;
    void batchTogether(const std::function<void()>& work) override;
    bool isSaveToServerInProgress() const override { return _commit && !_commit->end; }
    bool shouldCommit() const override;
    bool commitToServer() override;
    void syncSaveToServer(SyncCallback callback) override;
    void sendWhatWaits(const proto::PlayerStats& loaded, Callback<void()> completed) override;
    void addWhatWaits(proto::PlayerState& loaded) override;

protected:
    void onCreated() override;

private:
    /// One attempt to have the server accept what is sent. Whoever answers when there is a later one finds nobody.
    struct Commit : Described<Commit, Object> {
        const double start = Clock::current().sinceStart();
        /// None while an answer is to come.
        std::optional<double> end;

        void finish() { end = Clock::current().sinceStart(); }
        double duration() const { return *end - start; }
    };

    /// Who has been loaded, and goes on when nothing more can be sent.
    struct Loaded {
        std::int32_t revision;
        /// An older server doesn't tell which save was its last.
        bool isLastSaveTold;
        Callback<void()> goOn;
    };

    /// Turns to what is left of that account here, if it is another one.
    void follow(const std::string& account);
    /// Has the changes outlast the end of the game, and sends them when it is time.
    void keep(ChangeJournal& journal);
    /// While another player is loaded, what still changes is the former one's.
    std::shared_ptr<ChangeJournal> journalOfPlayer() const;
    bool canCommit() const;
    std::size_t largestBatch() const;
    void ask();
    void onCommitSuccess(int httpStatus);
    void countSave(std::int32_t revision);
    /// Where the answers are quick, more can go out at once, and still arrives in time.
    void lengthenStride();
    void onCommitFailed(int httpStatus);
    /// Tells the operator, once, of a save that stays without an answer.
    void reportSilence();
    /// Another device has the account, or has saved.
    void onConflict();
    void tellLoss();
    /// The server is back.
    void onServerAnswered(const ServerAnswered& answer);
    /// One that has changed the player meanwhile has the state that counts.
    void lookForOtherDevices();
    bool isAwaited() const { return _loaded || !_syncs.empty(); }
    /// Whether more may wait than is won between two saves, so that all of it goes out at once.
    bool isBehind() const { return isAwaited() || _delivery->isOpen(); }
    /// Sends what there is, or else answers those who wait for it.
    void sendForSyncs();
    void answerSyncs();
    void tellSyncs(Sync result);
    void letLoadedGoOn();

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

    /// Of the account whose changes these are.
    std::shared_ptr<ChangeJournal> _journal;
    /// The one that is written when all that belongs together is recorded; none otherwise.
    std::shared_ptr<ChangeJournal> _gathering;
    /// The last one; none yet.
    std::shared_ptr<Commit> _commit;
    bool _isPaused = false;
    /// From a save that the server hasn't taken, until nothing waits any more.
    const std::shared_ptr<Wish> _delivery = create<Wish>(bound<&ChangelistSaveService::commitToServer>(this));
    /// How many changes go out at once then.
    static constexpr std::size_t shortestStride = 250;
    std::size_t _stride = shortestStride;
    /// How many requests in a row the server hasn't answered well, whatever they were about.
    int _numFailures = 0;
    bool _isSilenceReported = false;

    /// Who waits until everything is sent.
    std::vector<SyncCallback> _syncs;
    std::optional<Loaded> _loaded;
    /// The question for what other devices have done.
    const std::shared_ptr<Wish> _revisions = create<Wish>(bound<&ChangelistSaveService::lookForOtherDevices>(this));
};

} // namespace brisnel
