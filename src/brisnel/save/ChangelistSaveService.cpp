#include "brisnel/save/ChangelistSaveService.h"

#include "brisnel/common/FileUtils.h"
#include "brisnel/common/auth/AuthService.h"
#include "brisnel/common/rest/HttpStatus.h"
#include "brisnel/common/rest/Server.h"
#include "brisnel/save/SaveEvents.h"
#include "platform/core/Log.h"
#include "platform/runtime/Loop.h"
#include "proto/SaveChange.h"
#include "sorbel/game/GameEvents.h"

#include <algorithm>

namespace brisnel {
namespace {

using platform::files::Durable;

/// While somebody waits until everything is sent.
constexpr std::size_t largestBatch = 250;
constexpr std::uint64_t MIN_DISK_SPACE_REQUIRED = 1 << 20;

double now() {
    return Clock::current().sinceStart();
}

/// Brings changes to the server, which answers by the status alone.
struct SaveChanges {
    static constexpr const char* endpoint = "save_change";
    static constexpr auto session = Server::Session::present;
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

/// Asks for the revision that the player's state has on the server.
struct GetRevision {
    static constexpr const char* endpoint = "get_player_stats_proto";
    static constexpr auto session = Server::Session::present;
    using Answer = std::int32_t;

    static Answer read(const RestAnswer& answer) { return answer.as<proto::PlayerStats>()->saveRevision; }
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

} // namespace

void ChangelistSaveService::onCreated() {
    _bus->on<SessionRenewed>(bound<&ChangelistSaveService::lookForOtherDevices>(this));
    _bus->on<GamePaused>(bound<&ChangelistSaveService::onPause>(this));
    _bus->on<GameResumed>(bound<&ChangelistSaveService::onResume>(this));
    _policy->timePassed.add(bound(this, [this] { commitToServer(); }));
    _syncTimer->fired.add(bound<&ChangelistSaveService::sendForSyncs>(this));
    checkDisk();
}

void ChangelistSaveService::batchChange(const proto::Change& change) {
    logDebug("Batching change of type {} with timestamp {}", static_cast<int>(change.type), *change.timestamp);
    followAccount();
    _local.push_back(encode(change));
    store(Durable::soon);
    logDebug("Number of batched changes: {}", _local.size());
    // While someone waits, changes are sent as soon as the server takes them.
    if (_syncs.empty() && !_hasFailed && shouldCommit())
        commitToServer();
}

void ChangelistSaveService::followAccount() {
    // After a sign-in with another account, the game still shows the former player until the new one is loaded.
    const std::string& account = _stats->id.empty() ? _orxId->value : _stats->id;
    if (_account == account)
        return;
    if (!_account.empty()) {
        // They are on the disk for the next time that the account is played.
        _local.clear();
        _sent.clear();
        _isInProgress = false;
    }
    _account = account;
    _localFile = SaveDeltaFile(SaveDeltaFile::Kind::local, _paths->appDataDirectory(), _account);
    _serverFile = SaveDeltaFile(SaveDeltaFile::Kind::server, _paths->appDataDirectory(), _account);
    _hasEarlierChanges = _localFile.exists() || _serverFile.exists();
    store(Durable::soon);
}

bool ChangelistSaveService::canCommit() const {
    const bool isPlayerLoaded = _stats->isInitialized() && _stats->id == _orxId->value;
    return isPlayerLoaded && !_hasEarlierChanges && _policy->canCommit();
}

bool ChangelistSaveService::shouldCommit() const {
    return !_syncs.empty() || _policy->shouldCommit(_local.size(), now() - _lastCommitTime);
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
    if (_sent.empty())
        _sent = takeFirst(_local, _syncs.empty() ? _policy->sizeInterval() : largestBatch);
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
    _revision = _stats->saveVersion;
    store(Durable::now);
    const int attempt = ++_attempt;
    const auto isAwaited = [this, attempt] { return _isInProgress && attempt == _attempt; };
    server().ask(SaveChanges{{.revision = _revision, .changes = join(_sent)}},
                 bound(this,
                       [this, isAwaited](const int& status) {
                           if (isAwaited())
                               onCommitSuccess(status);
                       }),
                 bound(this, [this, isAwaited](const RestAnswer& refusal) {
                     if (isAwaited())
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
    _stats->saveVersion = std::max(version, _revision + 1);
    logDebug("Save successful for save version {}", _revision);
    _sent.clear();
    store(Durable::soon);
    endCommit();
    _hasFailed = false;
    _policy->restartTimer();
    _bus->tell(ChangesSaved{httpStatus});
    if ((_isPaused || !_syncs.empty()) && commitToServer()) {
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
    if (httpStatus == HTTP_409_CONFLICT) {
        logWarn("Encountered session conflict; clearing the save.");
        report("error_save_session_conflict");
        clear();
    }
    if (_hasFailed)
        answerSyncs();
    _bus->tell(SavingFailed{httpStatus});
    saveServiceIdleNotification.dispatch();
}

void ChangelistSaveService::lookForOtherDevices() {
    const auto compare = [this](const std::int32_t& revision) {
        const std::int32_t known = _stats->saveVersion + (_sent.empty() ? 0 : 1);
        if (_stats->isInitialized() && _stats->id == _orxId->value && revision > known)
            Shared<AuthService>()->giveWay();
    };
    server().ask(GetRevision{}, bound(this, compare));
}

void ChangelistSaveService::endCommit() {
    _isInProgress = false;
    _lastCommitTime = now();
}

void ChangelistSaveService::syncSaveToServer(Reload reload, SyncCallback callback) {
    followAccount();
    if (!_isInProgress && !_sent.empty() && _revision < _stats->saveVersion) {
        logWarn("The server has accepted the batch whose answer was lost.");
        _sent.clear();
        store(Durable::soon);
    }
    if (_hasEarlierChanges || isAllSent())
        replay();
    _syncs.push_back({std::move(callback), reload == Reload::ifChanged && !isAllSent()});
    _syncTimer->start();
    sendForSyncs();
}

void ChangelistSaveService::sendForSyncs() {
    if (!commitToServer() && !_isInProgress)
        answerSyncs();
}

void ChangelistSaveService::answerSyncs() {
    for (Waiting& sync : std::exchange(_syncs, {})) {
        // What was loaded lacks the changes that can't be sent yet. Who played on from there would undo them.
        if (sync.isReloadNeeded && !isAllSent())
            _syncs.push_back(std::move(sync));
        else
            Loop::current().guard([&] {
                sync.callback(!isAllSent() ? Sync::notSent : sync.isReloadNeeded ? Sync::reloadNeeded : Sync::sent);
            });
    }
    if (_syncs.empty())
        _syncTimer->stop();
}

void ChangelistSaveService::store(Durable durable) {
    if (_hasEarlierChanges || _account.empty())
        return;
    // What was sent comes first, so that at every moment each change is in one of the files at least.
    if (store(_serverFile, _sent, _revision, durable))
        store(_localFile, _local, _sent.empty() ? _stats->saveVersion : _revision + 1, durable);
}

bool ChangelistSaveService::store(SaveDeltaFile& file, const EncodedChanges& changes, std::int32_t version,
                                  Durable durable) {
    if (!_isDiskLow || changes.empty())
        return file.write(changes, version, durable);
    logError("Cannot write {} save delta batch to disk. Low disk space.", &file == &_localFile ? "local" : "server");
    return false;
}

void ChangelistSaveService::replay() {
    const std::int32_t version = _stats->saveVersion;
    const bool wasSent = _serverFile.exists();
    const auto sent = _serverFile.read({version}, *_analytics);
    // What waits behind a batch builds on its acceptance, also when the batch itself can't be read any more.
    auto local =
        wasSent ? _localFile.read({version, version + 1}, *_analytics) : _localFile.read({version}, *_analytics);
    // The game may have ended after it had moved changes to the one file, and before it took them out of the other.
    if (sent && local && sent->size() <= local->size() && std::equal(sent->begin(), sent->end(), local->begin()))
        takeFirst(*local, sent->size());
    _hasEarlierChanges = false;
    if (sent) {
        _sent = *sent;
        _revision = version;
    }
    if (local)
        _local.insert(_local.begin(), local->begin(), local->end());
    store(Durable::soon);
}

void ChangelistSaveService::clear() {
    _local.clear();
    _sent.clear();
    _localFile.write({}, 0, Durable::soon);
    _serverFile.write({}, 0, Durable::soon);
}

void ChangelistSaveService::checkDisk() {
    _isDiskLow = !FileUtils::hasSpaceAvailable(_paths->appDataDirectory(), MIN_DISK_SPACE_REQUIRED);
    if (_isDiskLow)
        report("error_save_file_low_disk_space");
}

void ChangelistSaveService::onPause() {
    _isPaused = true;
    store(Durable::now);
}

void ChangelistSaveService::onResume() {
    logDebug("onGameResumedEvent");
    checkDisk();
    store(Durable::soon);
    _isPaused = false;
}

} // namespace brisnel
