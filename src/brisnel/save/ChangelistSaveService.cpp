#include "brisnel/save/ChangelistSaveService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/auth/CheckSessionCommand.h"
#include "brisnel/common/events/AlertEvents.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "proto/SaveChange.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/game/GameEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

/// While somebody waits until everything is sent.
constexpr std::size_t largestBatch = 250;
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

/// The first changes of the list, which loses them; all of them for a count of 0.
EncodedChanges takeFirst(EncodedChanges& changes, std::size_t count) {
    if (count == 0 || count >= changes.size())
        return std::exchange(changes, {});
    const auto end = changes.begin() + static_cast<std::ptrdiff_t>(count);
    EncodedChanges first(std::make_move_iterator(changes.begin()), std::make_move_iterator(end));
    changes.erase(changes.begin(), end);
    return first;
}

/// Whether the player would miss something without them.
bool isWorthAnything(const EncodedChanges& changes) {
    return std::ranges::any_of(proto::read<proto::Changes>(join(changes)).changes,
                               [](const proto::Change& change) { return !proto::paymentOf(change).empty(); });
}

} // namespace

void ChangelistSaveService::onCreated() {
    _bus->on<SessionRenewed>(bound<&Wish::begin>(_revisions.get()));
    _bus->on<GamePaused>(bound<&ChangelistSaveService::onPause>(this));
    _bus->on<GameResumed>(bound<&ChangelistSaveService::onResume>(this));
    _policy->timePassed.add(bound(this, [this] {
        // The disk may have room again.
        store();
        commitToServer();
    }));
    server().radioAwoke.add(bound(this, [this] {
        if (!isAllSent())
            commitToServer();
    }));
    _syncTimer->fired.add(bound<&ChangelistSaveService::sendForSyncs>(this));
    checkDisk();
}

void ChangelistSaveService::batchChange(const proto::Change& change) {
    logDebug("Batching change of type {} with timestamp {}", static_cast<int>(change.type), *change.timestamp);
    followAccount();
    if (_sent.empty() && _local.empty())
        _revision = _stats->saveVersion;
    _local.push_back(encode(change));
    const bool isKept = store();
    logDebug("Number of batched changes: {}", _local.size());
    // While someone waits, changes are sent as soon as the server takes them. What the disk doesn't take has to be
    // somewhere.
    if (!isAwaited() && !_hasFailed && (!isKept || shouldCommit()))
        commitToServer();
}

void ChangelistSaveService::followAccount() {
    // After a sign-in with another account, the game still shows the former player until the new one is loaded.
    const std::string& account = _stats->id.empty() ? _orxId->value : _stats->id;
    if (_account != account) {
        // The changes of the former player wait on the disk until that account is played again.
        _account = account;
        _isInProgress = false;
        _serverFile = SaveDeltaFile(SaveDeltaFile::Kind::server, _paths->appDataDirectory(), _account);
        _localFile = SaveDeltaFile(SaveDeltaFile::Kind::local, _paths->appDataDirectory(), _account);
        _sent.clear();
        _local.clear();
        _areFilesUnread = true;
        tellSyncs(Sync::notSent);
    }
    if (_areFilesUnread)
        readFiles();
}

void ChangelistSaveService::readFiles() {
    SaveDelta sent, waiting;
    try {
        sent = _serverFile.read(*_analytics);
        waiting = _localFile.read(*_analytics);
    } catch (const std::filesystem::filesystem_error& error) {
        logWarn("{}", error.what());
        return;
    }
    _areFilesUnread = _isSentSafe = false;
    // The game may have ended after it had moved changes to the one file, and before it took them out of the other.
    if (!sent.changes.empty() && sent.changes.size() <= waiting.changes.size() &&
        std::equal(sent.changes.begin(), sent.changes.end(), waiting.changes.begin()))
        takeFirst(waiting.changes, sent.changes.size());
    if (!sent.changes.empty())
        _revision = sent.revision;
    else if (!waiting.changes.empty())
        _revision = waiting.revision;
    _sent = std::move(sent.changes);
    _local.insert(_local.begin(), waiting.changes.begin(), waiting.changes.end());
}

bool ChangelistSaveService::canCommit() const {
    const bool isPlayerLoaded = _stats->isInitialized() && _stats->id == _orxId->value;
    return isPlayerLoaded && !_areFilesUnread && _policy->canCommit();
}

bool ChangelistSaveService::shouldCommit() const {
    return isAwaited() || _policy->shouldCommit(_local.size(), Clock::current().sinceStart() - _lastCommitTime);
}

bool ChangelistSaveService::commitToServer() {
    logDebug("commitToServer called");
    followAccount();
    if (!canCommit()) {
        logDebug("Attempting to save but can't commit yet.");
        return false;
    }
    if (_isInProgress)
        return false;
    if (_sent.empty()) {
        _sent = takeFirst(_local, isAwaited() ? largestBatch : _policy->sizeInterval());
        _isSentSafe = false;
    }
    if (_sent.empty()) {
        logDebug("Nothing to save!");
        _bus->tell(NothingToSave{});
        return false;
    }
    send();
    return true;
}

void ChangelistSaveService::send() {
    _isInProgress = true;
    store();
    // The disk can take a second for it, in which the player goes on.
    _serverFile.syncLater(bound(this, [this, attempt = ++_attempt](bool isSafe) {
        if (!_isInProgress || attempt != _attempt)
            return;
        _isSentSafe = isSafe;
        store();
        _localFile.syncLater();
        ask();
    }));
}

void ChangelistSaveService::ask() {
    const auto isLatest = [this, attempt = _attempt] { return _isInProgress && attempt == _attempt; };
    server().ask(SaveChanges{{.revision = _revision, .changes = join(_sent)}},
                 bound(this,
                       [this, isLatest](const int& status) {
                           if (isLatest())
                               onCommitSuccess(status);
                       }),
                 bound(this, [this, isLatest](const RestAnswer& refusal) {
                     if (isLatest())
                         onCommitFailed(refusal.status);
                 }));
}

void ChangelistSaveService::onCommitSuccess(int httpStatus) {
    if (httpStatus == HTTP_202_ACCEPTED)
        logError("Save revision out of sync.  Client sent a save revision greater than the expected server "
                 "save revision. Server accepted save request to permit uninterrupted play.");
    // A load of the player's progress can have told of this save before its answer came.
    const std::int32_t version = _stats->saveVersion;
    if (version != _revision)
        logWarn("Player version {} != CL version {}", version, _revision);
    if (version > _revision + 1)
        report("error_server_commit_success_save_revision_mismatch");
    logDebug("Save successful for save version {}", _revision);
    ++_revision;
    _stats->saveVersion = std::max(version, _revision);
    _isReloadNeeded |= !_stats->isInitialized();
    _sent.clear();
    const bool isKept = store();
    endCommit();
    _hasFailed = false;
    _policy->restartTimer();
    _bus->tell(ChangesSaved{httpStatus});
    if ((_isPaused || isAwaited() || !isKept) && commitToServer()) {
        logDebug("Lets keep trying to save until there is nothing left to save.");
        return;
    }
    answerSyncs();
    logDebug("Done saving!");
    saveServiceIdleNotification.dispatch();
}

void ChangelistSaveService::onCommitFailed(int httpStatus) {
    endCommit();
    // A new session is on its way, which has nothing to do with how the server is.
    _hasFailed = httpStatus != HTTP_401_UNAUTHORIZED;
    if (httpStatus == HTTP_409_CONFLICT)
        onConflict();
    _bus->tell(SavingFailed{httpStatus});
    if (_hasFailed)
        tellSyncs(Sync::notSent);
    saveServiceIdleNotification.dispatch();
    // Who plays already loses nothing by trying again. Who waits to play would wait for ever.
    if (httpStatus == HTTP_400_BAD_REQUEST && _loader)
        setAside();
}

void ChangelistSaveService::onConflict() {
    logWarn("Encountered session conflict.");
    report("error_save_session_conflict");
    // Who wants to go on here is loaded anew, and the changes are sent again.
    if (!_loader)
        return Shared<AuthService>()->giveWay();
    // With a session that is good, they conflict with what the other device has saved since.
    const auto giveUp = [this, attempt = _attempt] {
        if (attempt != _attempt)
            return;
        _sent.insert(_sent.end(), _local.begin(), _local.end());
        _local.clear();
        loseSent("base_alert_lost_message");
    };
    server().ask(CheckSession{}, bound(this, giveUp));
}

void ChangelistSaveService::setAside() {
    // The next may be refused, too, and one file keeps them all.
    _refused.insert(_refused.end(), _sent.begin(), _sent.end());
    _serverFile.setAside(_refused, _revision);
    loseSent("base_alert_refused_message");
}

void ChangelistSaveService::loseSent(const char* reason) {
    if (isWorthAnything(std::exchange(_sent, {})))
        _loss = reason;
    _bus->tell(ChangesLost{});
    store();
    sendForSyncs();
}

void ChangelistSaveService::tellLoss() {
    _refused.clear();
    const char* reason = std::exchange(_loss, nullptr);
    if (!reason)
        return;
    const TextLocalizer& texts = *TextLocalizer::current();
    _bus->tell(ShowNativeAlert{{.title = texts.getText("base_alert_lost_title"),
                                .message = texts.getText(reason),
                                .buttonLabel = texts.getText("base_alert_dismiss_action")}});
}

void ChangelistSaveService::lookForOtherDevices() {
    const auto compare = [this](const proto::PlayerStats& progress) {
        _revisions->granted();
        const std::int32_t known = _stats->saveVersion + (_sent.empty() ? 0 : 1);
        const bool hasBoughtElsewhere = progress.purchasesElsewhere > _stats->purchasesElsewhere;
        if (_stats->isInitialized() && (progress.saveRevision > known || hasBoughtElsewhere))
            Shared<AuthService>()->giveWay();
    };
    server().ask(GetRevisions{}, bound(this, compare), bound<&Wish::refused>(_revisions.get()));
}

void ChangelistSaveService::endCommit() {
    _isInProgress = false;
    _lastCommitTime = Clock::current().sinceStart();
}

void ChangelistSaveService::syncSaveToServer(Reload reload, SyncCallback callback) {
    followAccount();
    if (reload == Reload::ifChanged) {
        _loader = std::move(callback);
        _isReloadNeeded |= !isAllSent();
    } else {
        _syncs.push_back(std::move(callback));
    }
    _syncTimer->start();
    sendForSyncs();
}

void ChangelistSaveService::sendForSyncs() {
    if (!commitToServer() && !_isInProgress)
        answerSyncs();
}

void ChangelistSaveService::answerSyncs() {
    tellSyncs(isAllSent() ? Sync::sent : Sync::notSent);
    // What was loaded lacks the changes that can't be sent yet. Who played on from there would undo them.
    if (_loader && isAllSent() && _stats->isInitialized()) {
        tellLoss();
        const Sync result = std::exchange(_isReloadNeeded, false) ? Sync::reloadNeeded : Sync::sent;
        Loop::current().guard([&] { std::exchange(_loader, {})(result); });
    }
    if (!isAwaited())
        _syncTimer->stop();
}

void ChangelistSaveService::tellSyncs(Sync result) {
    for (const SyncCallback& callback : std::exchange(_syncs, {}))
        Loop::current().guard([&] { callback(result); });
}

bool ChangelistSaveService::store() {
    if (_account.empty() || _areFilesUnread)
        return false;
    const auto storeSent = [&] { return _serverFile.write(_sent, _revision); };
    const auto storeWaiting = [&] {
        if (_sent.empty() || _isSentSafe)
            return _localFile.write(_local, _sent.empty() ? _revision : _revision + 1);
        EncodedChanges all = _sent;
        all.insert(all.end(), _local.begin(), _local.end());
        return _localFile.write(all, _revision);
    };
    // What was sent is written first and removed last, each only when the step before has worked. So the files always
    // tell of each change that the server may lack, and in which order.
    return (_sent.empty() || storeSent()) && storeWaiting() && storeSent();
}

void ChangelistSaveService::checkDisk() {
    if (!FileUtils::hasSpaceAvailable(_paths->appDataDirectory(), MIN_DISK_SPACE_REQUIRED))
        report("error_save_file_low_disk_space");
}

void ChangelistSaveService::onPause() {
    _isPaused = true;
    store();
    _serverFile.syncLater();
    _localFile.syncLater();
}

void ChangelistSaveService::onResume() {
    logDebug("onGameResumedEvent");
    checkDisk();
    store();
    _isPaused = false;
}

} // namespace brisnel
