#include "brisnel/save/ChangeJournal.h"

#include "platform/core/Digest.h"
#include "platform/core/Log.h"
#include "proto/Amount.h"
#include "proto/PlayerChanges.h"

#include <algorithm>
#include <unordered_set>

namespace brisnel {
namespace {

/// The changes of both lists, but none twice.
EncodedChanges unite(EncodedChanges first, const EncodedChanges& second) {
    const std::unordered_set<std::string> known(first.begin(), first.end());
    std::ranges::copy_if(second, std::back_inserter(first),
                         [&](const std::string& change) { return !known.contains(change); });
    return first;
}

/// Whether the player misses what they have brought: more coins or diamonds in the end, a level, a bonus game, a pack
/// or a card. The prize of a tournament is announced again.
bool areMissed(const EncodedChanges& changes) {
    constexpr proto::int64 owned = proto::largestBalance / 2;
    proto::PlayerState player{.coins = owned, .diamonds = owned};
    const auto brings = [](const proto::Awards& deltas) {
        return std::ranges::any_of(deltas, [](const proto::Award& delta) { return sumOf(delta) > 0; });
    };
    std::string lastSpun;
    for (const std::string& encoded : changes) {
        const proto::Change change = decode(encoded);
        credit(player, paymentOf(change));
        if (change.type == proto::Change::SPIN)
            lastSpun = change.spinChange->machineId;
        // One that merely goes on after a pause was won before.
        const bool isBonusWon =
            change.type == proto::Change::ENTER_BONUS_MODE && *change.enterBonusModeChange->machineId == lastSpun;
        if (isBonusWon || change.type == proto::Change::LEVEL_UP ||
            brings(change.collectiblesChange->luckyPackDeltas) ||
            brings(change.collectiblesChange->collectibleItemAwardDeltas))
            return true;
    }
    return player.coins > owned || player.diamonds > owned;
}

} // namespace

// ---- What an earlier run has left

void ChangeJournal::readFiles() {
    constexpr double pauseMs = 2000;
    // Both are asked each time: where neither can be read, the player doesn't wait for one after the other.
    std::optional<SaveDelta> sent = recall(_sent), waiting = recall(_waiting);
    if (!sent || !waiting)
        return _nextAttempt.set(pauseMs, bound<&ChangeJournal::readFiles>(this));
    _isRead = true;
    if (_sent.isSetAside() || _waiting.isSetAside())
        _loss = Loss::unreadable;
    const SaveDelta& first = sent->changes.empty() ? *waiting : *sent;
    const std::int32_t revision = first.changes.empty() ? _waiting.revision() : first.revision;
    _numShared = sent->changes.size();
    _waiting.replace({revision, unite(unite(sent->changes, waiting->changes), _waiting.changes())});
    _sent.replace(*std::move(sent));
    read.dispatch();
}

std::optional<SaveDelta> ChangeJournal::recall(SaveDeltaFile& file) const {
    try {
        return file.read(*_analytics);
    } catch (const files::Unreadable& error) {
        logWarn("{}", error.what());
        return {};
    }
}

// ---- What is recorded and sent

void ChangeJournal::record(const proto::Change& change, std::int32_t revision) {
    if (isEmpty())
        _waiting.replace({revision, {}});
    _waiting.add(encode(change));
}

EncodedChanges ChangeJournal::changes() const {
    return unite(sent(), _waiting.changes());
}

EncodedChanges ChangeJournal::waiting() const {
    const EncodedChanges& all = _waiting.changes();
    return {all.begin() + static_cast<std::ptrdiff_t>(_numShared), all.end()};
}

bool ChangeJournal::take(std::size_t most) {
    if (isSending())
        return true;
    _numShared = std::min(most, countWaiting());
    if (_numShared == 0)
        return false;
    // A bonus game goes with the spin that has won it. Left behind alone, it would pass for one that merely goes on.
    const EncodedChanges& all = _waiting.changes();
    while (_numShared < all.size() && decode(all[_numShared]).type == proto::Change::ENTER_BONUS_MODE)
        ++_numShared;
    const auto first = all.begin();
    _sent.replace({_waiting.revision(), {first, first + static_cast<std::ptrdiff_t>(_numShared)}});
    return true;
}

void ChangeJournal::secure(Callback<void()> completed) {
    const bool isStored = store();
    _sent.syncLater(bound(this, [this, isStored, completed = std::move(completed)](bool isSafe) {
        if (isStored && isSafe) {
            release();
            store();
            _waiting.syncLater();
        }
        completed();
    }));
}

void ChangeJournal::release() {
    if (_numShared == 0)
        return;
    _waiting.replace({_sent.revision() + 1, waiting()});
    _numShared = 0;
}

void ChangeJournal::onAccepted() {
    release();
    _sent.replace({});
}

// ---- What another device has overtaken

void ChangeJournal::giveUpBefore(std::int32_t revision) {
    const std::int32_t first = isSending() ? sentRevision() : _waiting.revision();
    if (first >= revision)
        return;
    noteLoss(changes());
    _numShared = 0;
    _waiting.replace({});
    _sent.replace({});
}

EncodedChanges ChangeJournal::settle(const proto::PlayerStats& progress) {
    if (!hasArrived(progress)) {
        giveUpBefore(progress.saveRevision);
        return changes();
    }
    // Where an older server doesn't tell, the answer to a repetition will.
    if (!progress.lastSave->empty())
        onAccepted();
    return waiting();
}

bool ChangeJournal::hasArrived(const proto::PlayerStats& progress) const {
    return isSending() && progress.saveRevision == sentRevision() + 1 &&
           (progress.lastSave->empty() || *progress.lastSave == sha256(join(sent())));
}

void ChangeJournal::noteLoss(const EncodedChanges& changes) {
    if (areMissed(changes))
        _loss = Loss::givenUp;
}

// ---- On the disk

bool ChangeJournal::store() {
    return _isRead && _waiting.store() && _sent.store();
}

void ChangeJournal::syncLater() const {
    _sent.syncLater();
    _waiting.syncLater();
}

} // namespace brisnel
