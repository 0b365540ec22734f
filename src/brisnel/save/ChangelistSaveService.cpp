#include "brisnel/save/ChangelistSaveService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "proto/PlayerChanges.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/game/GameEvents.h"

#include <algorithm>
#include <limits>

namespace brisnel {
namespace {

constexpr std::uint64_t MIN_DISK_SPACE_REQUIRED = 1 << 20;

/// Brings changes to the server, which answers by the status alone.
struct SaveChanges {
    static constexpr const char* endpoint = "save_change";
    static constexpr auto session = Server::Session::present;
    /// Another device has the account, or has saved since.
    static constexpr int refusal = HTTP_409_CONFLICT;
    using Answer = int;
    proto::ChangeList changes;

    void write(Record& values) const {
        values.set("changelist", proto::write(changes));
        const auto facebook = Shared<LoginModel>()->endpoint(LoginEndpointType::FACEBOOK);
        if (facebook && facebook->isLoggedIn() && !facebook->accountId().empty())
            values.set("facebookId", facebook->accountId());
    }
    static Answer read(const RestAnswer& answer) {
        // Whatever the server says then, it isn't that it has accepted the changes.
        if (!answer.body.empty())
            throw Error("Invalid Server Response");
        return answer.status;
    }
};

/// Asks how often the player has changed on the server.
struct GetRevisions {
    static constexpr const char* endpoint = "get_player_stats_proto";
    static constexpr auto session = Server::Session::present;
    using Answer = proto::PlayerStats;
};

struct Texts {
    const char* title;
    const char* message;
};

Texts textsOf(ChangeJournal::Loss loss) {
    switch (loss) {
    case ChangeJournal::Loss::none:
        break;
    case ChangeJournal::Loss::givenUp:
        return {"base_alert_lost_title", "base_alert_lost_message"};
    case ChangeJournal::Loss::unreadable:
        return {"base_alert_lost_title", "base_alert_unreadable_message"};
    }
    return {};
}

} // namespace

void ChangelistSaveService::onCreated() {
    follow(_orxId->value);
    _bus->on<SessionRenewed>(bound<&Wish::begin>(_revisions.get()));
    _bus->on<GamePaused>(bound<&ChangelistSaveService::onPause>(this));
    _bus->on<GameResumed>(bound<&ChangelistSaveService::onResume>(this));
    _bus->on(bound<&ChangelistSaveService::onServerAnswered>(this));
    _policy->timePassed.add(bound(this, [this] {
        // The disk may have room again.
        _journal->store();
        // In the background, nothing else asks again.
        if (_isPaused || !_delivery->isOpen())
            commitToServer();
    }));
    server().radioAwoke.add(bound(this, [this] {
        if (!_delivery->isOpen() && !_journal->isEmpty())
            commitToServer();
    }));
    checkDisk();
}

void ChangelistSaveService::follow(const std::string& account) {
    if (_journal && _journal->account() == account)
        return;
    // The changes of the former player wait on the disk until that account is played again.
    _journal = create<ChangeJournal>(account);
    _journal->read.add(bound<&ChangelistSaveService::sendForSyncs>(this));
    _commit = nullptr;
    _delivery->end();
    tellSyncs(Sync::notSent);
}

std::shared_ptr<ChangeJournal> ChangelistSaveService::journalOfPlayer() const {
    const std::string& player = _stats->id.empty() ? _orxId->value : _stats->id;
    return player == _journal->account() ? _journal : create<ChangeJournal>(player);
}

void ChangelistSaveService::batchChange(const proto::Change& change) {
    logDebug("Batching change of type {} with timestamp {}", static_cast<int>(change.type), *change.timestamp);
    const std::shared_ptr<ChangeJournal> journal = journalOfPlayer();
    journal->record(change, _stats->saveVersion);
    logDebug("Number of batched changes: {}", journal->countWaiting());
    if (journal != _gathering)
        keep(*journal);
}

void ChangelistSaveService::batchTogether(const std::function<void()>& work) {
    const std::shared_ptr<ChangeJournal> journal = _gathering = _journal;
    Loop::current().guard(work);
    _gathering = nullptr;
    keep(*journal);
}

void ChangelistSaveService::keep(ChangeJournal& journal) {
    const bool isKept = journal.store();
    // Who is behind sends on by itself. What the disk doesn't take has to be somewhere.
    if (!isBehind() && (!isKept || shouldCommit()))
        commitToServer();
}

// ---- A save

bool ChangelistSaveService::canCommit() const {
    // A load would tell only of a part of what is saved meanwhile.
    const bool isPlayerThere = _loaded || _stats->isInitialized();
    return isPlayerThere && _journal->isRead() && _journal->account() == _orxId->value && _policy->canCommit();
}

bool ChangelistSaveService::shouldCommit() const {
    const double lastEnd = _commit ? _commit->end.value_or(_commit->start) : 0;
    return isBehind() || _policy->shouldCommit(_journal->countWaiting(), Clock::current().sinceStart() - lastEnd);
}

std::size_t ChangelistSaveService::largestBatch() const {
    const std::size_t usual = _policy->sizeInterval();
    return isBehind() ? _stride : usual > 0 ? usual : std::numeric_limits<std::size_t>::max();
}

bool ChangelistSaveService::commitToServer() {
    logDebug("commitToServer called");
    if (!canCommit()) {
        logDebug("Attempting to save but can't commit yet.");
        return false;
    }
    if (isSaveToServerInProgress())
        return false;
    // Another device may have saved since. What was sent before that can still have arrived.
    if (_loaded && !_journal->isSending())
        _journal->giveUpBefore(_loaded->revision);
    if (!_journal->take(largestBatch())) {
        logDebug("Nothing to save!");
        _delivery->end();
        _bus->tell(NothingToSave{});
        return false;
    }
    _commit = create<Commit>();
    // The disk can take a second for it, in which the player goes on.
    _journal->secure(bound(_commit.get(), [this] { ask(); }));
    return true;
}

void ChangelistSaveService::ask() {
    server().ask(SaveChanges{{.revision = _journal->sentRevision(), .changes = join(_journal->sent())}},
                 bound(_commit.get(), [this](const int& status) { onCommitSuccess(status); }),
                 bound(_commit.get(), [this](const RestAnswer& refusal) { onCommitFailed(refusal.status); }));
}

void ChangelistSaveService::onCommitSuccess(int httpStatus) {
    _commit->finish();
    if (httpStatus == HTTP_202_ACCEPTED)
        logError("Save revision out of sync.  Client sent a save revision greater than the expected server "
                 "save revision. Server accepted save request to permit uninterrupted play.");
    const std::int32_t revision = _journal->sentRevision();
    logDebug("Save successful for save version {}", revision);
    if (_stats->id == _journal->account())
        countSave(revision);
    lengthenStride();
    _journal->onAccepted();
    const bool isKept = _journal->store();
    _policy->restartTimer();
    _bus->tell(ChangesSaved{httpStatus});
    if ((_isPaused || isBehind() || !isKept) && commitToServer()) {
        logDebug("Lets keep trying to save until there is nothing left to save.");
        return;
    }
    answerSyncs();
    logDebug("Done saving!");
    saveServiceIdleNotification.dispatch();
}

void ChangelistSaveService::countSave(std::int32_t revision) {
    // A load of the player's progress can have told of this save before its answer came.
    const std::int32_t version = _stats->saveVersion;
    if (version != revision)
        logWarn("Player version {} != CL version {}", version, revision);
    if (version > revision + 1)
        report("error_server_commit_success_save_revision_mismatch");
    _stats->saveVersion = std::max(version, revision + 1);
}

void ChangelistSaveService::lengthenStride() {
    constexpr double quickMs = 3000;
    constexpr std::size_t longestStride = 1000;
    if (_journal->sent().size() >= _stride && _commit->duration() < quickMs)
        _stride = std::min(2 * _stride, longestStride);
}

void ChangelistSaveService::onCommitFailed(int httpStatus) {
    _commit->finish();
    _stride = shortestStride;
    reportSilence();
    // A new session is on its way, which has nothing to do with how the server is.
    const bool isSessionOver = httpStatus == HTTP_401_UNAUTHORIZED;
    if (httpStatus == HTTP_409_CONFLICT)
        onConflict();
    else if (!isSessionOver)
        _delivery->beginLater();
    _bus->tell(SavingFailed{httpStatus});
    if (!isSessionOver)
        tellSyncs(Sync::notSent);
    letLoadedGoOn();
    saveServiceIdleNotification.dispatch();
}

void ChangelistSaveService::reportSilence() {
    // Whoever refuses a save does so at once, as does a network that isn't there.
    constexpr double longestAnswerMs = 10'000;
    if (_commit->duration() > longestAnswerMs && !std::exchange(_isSilenceReported, true))
        report("error_server_save_timeout");
}

void ChangelistSaveService::onConflict() {
    logWarn("Encountered session conflict.");
    report("error_save_session_conflict");
    if (!_loaded)
        return Shared<AuthService>()->giveWay();
    // The load goes on, and tells whether another device has saved. If none has, the next save shows whether one plays.
    // A server that doesn't tell would have known a save of ours again.
    if (!_loaded->isLastSaveTold)
        _journal->giveUpBefore(_loaded->revision);
    _delivery->beginLater();
}

void ChangelistSaveService::onServerAnswered(const ServerAnswered& answer) {
    // After a single one, the server may be well and only refuse saves.
    constexpr int fewestOfAnOutage = 2;
    const int failures = std::exchange(_numFailures, answer.isWell ? 0 : _numFailures + 1);
    if (answer.isWell && failures >= fewestOfAnOutage && _delivery->isOpen())
        _delivery->beginAnew();
}

void ChangelistSaveService::tellLoss() {
    const auto [title, message] = textsOf(_journal->takeLoss());
    if (!title)
        return;
    const TextLocalizer& texts = *TextLocalizer::current();
    _bus->tell(ShowNativeAlert{{.title = texts.getText(title),
                                .message = texts.getText(message),
                                .buttonLabel = texts.getText("base_alert_dismiss_action")}});
}

void ChangelistSaveService::lookForOtherDevices() {
    const auto compare = [this](const proto::PlayerStats& progress) {
        _revisions->granted();
        const std::int32_t known = _stats->saveVersion + (_journal->hasArrived(progress) ? 1 : 0);
        const bool hasBoughtElsewhere = progress.purchasesElsewhere > _stats->purchasesElsewhere;
        if (_stats->isInitialized() && (progress.saveRevision > known || hasBoughtElsewhere))
            Shared<AuthService>()->giveWay();
    };
    server().ask(GetRevisions{}, bound(this, compare), bound<&Wish::refused>(_revisions.get()));
}

// ---- Who waits for it

void ChangelistSaveService::syncSaveToServer(SyncCallback callback) {
    _syncs.push_back(std::move(callback));
    sendForSyncs();
}

void ChangelistSaveService::sendForSyncs() {
    if (!commitToServer() && !isSaveToServerInProgress())
        answerSyncs();
}

void ChangelistSaveService::answerSyncs() {
    tellSyncs(_journal->isRead() && _journal->isEmpty() ? Sync::sent : Sync::notSent);
    letLoadedGoOn();
}

void ChangelistSaveService::tellSyncs(Sync result) {
    for (const SyncCallback& callback : std::exchange(_syncs, {}))
        Loop::current().guard([&] { callback(result); });
}

// ---- Who has been loaded

void ChangelistSaveService::sendWhatWaits(const proto::PlayerStats& loaded, Callback<void()> completed) {
    follow(loaded.id);
    _loaded = {loaded.saveRevision, !loaded.lastSave->empty(), std::move(completed)};
    sendForSyncs();
}

void ChangelistSaveService::letLoadedGoOn() {
    if (_loaded && _journal->isRead())
        Loop::current().guard([&] { std::exchange(_loaded, {})->goOn(); });
}

void ChangelistSaveService::addWhatWaits(proto::PlayerState& loaded) {
    const EncodedChanges missing = _journal->settle(loaded.stats);
    _journal->store();
    tellLoss();
    for (const std::string& change : missing)
        try {
            proto::apply(decode(change), loaded);
        } catch (const proto::Error& error) {
            // The server leaves it out, too.
            logWarn("{}", error.what());
        }
}

// ---- The device

void ChangelistSaveService::checkDisk() {
    if (!FileUtils::hasSpaceAvailable(_paths->appDataDirectory(), MIN_DISK_SPACE_REQUIRED))
        report("error_save_file_low_disk_space");
}

void ChangelistSaveService::onPause() {
    _isPaused = true;
    _journal->store();
    _journal->syncLater();
}

void ChangelistSaveService::onResume() {
    logDebug("onGameResumedEvent");
    checkDisk();
    _journal->store();
    _isPaused = false;
}

} // namespace brisnel
