/*
 * Keeps one account's changes on the disk, and reads back what an earlier run has left. The file
 * has the account, the revision, an AMF object with all changes joined, and the account again;
 * changes added later follow, each behind its length. Adding and replacing touch only the memory
 * until store brings the file in line, and _numStored says how many changes the file already has.
 * What read returns isn't taken over: it has to go through replace to become the content here.
 */
#include "brisnel/save/SaveDeltaFile.h"

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/core/Log.h"
#include "platform/files/Amf.h"
#include "platform/http/HttpRequest.h"
#include "proto/SaveChange.h"
#include "proto/runtime/Wire.h"

namespace brisnel {
namespace {

constexpr const char* changeListClass = "com.ombrix.sorbel.save.change.ChangeList";
/// Up to here, the time to replace the file hardly depends on its size. Only who plays for long without the server gets
/// beyond.
constexpr std::size_t fewChanges = 500;

/// The words that files, events and log lines name the two files by.
struct Words {
    // Part of the names of files and events, so with another word the files of earlier runs
    // wouldn't be found.
    const char* name;
    const char* capitalised;
};
const Words& wordsOf(SaveDeltaFile::Kind kind) {
    static constexpr Words server{"server", "Server"}, local{"local", "Local"};
    return kind == SaveDeltaFile::Kind::server ? server : local;
}

// The length goes first, in 16 bits, so a text may have 65535 bytes at the most.
void appendText(std::string& bytes, std::string_view text) {
    appendNumber(bytes, static_cast<std::uint16_t>(text.size()));
    bytes += text;
}

std::string_view takeText(ByteInput& in) {
    return in.take(in.number<std::uint16_t>());
}

/// Each of them by itself: there is no limit to how many a player makes without the server.
EncodedChanges splitChanges(std::string_view changes) {
    EncodedChanges all;
    for (proto::Input in(changes); !in.atEnd();) {
        // Taken before the key, so that each piece keeps its key and length. That makes it a
        // Changes message by itself, which join can put behind others as it is.
        const char* const start = in.at();
        in.varint();
        in.delimited();
        all.emplace_back(start, in.at());
        // Only to have a damaged change throw now, while read can still set the file aside; the
        // result isn't needed.
        decode(all.back());
    }
    return all;
}

/// The changes that were added behind the others, up to one that the end of the game has cut short, or a loss of power
/// has spoilt.
void takeAdded(ByteInput& in, EncodedChanges& changes) {
    try {
        // Each change must decode before it is taken over. The first that fails ends the loop,
        // since nothing behind it can be relied on, but those before it stay.
        while (!in.rest().empty()) {
            std::string change(in.take(in.number<std::uint32_t>()));
            decode(change);
            changes.push_back(std::move(change));
        }
    } catch (const std::exception& error) {
        logWarn("The last change is incomplete. {}", error.what());
    }
}

} // namespace

std::string encode(const proto::Change& change) {
    return proto::write(proto::Changes{.changes = {change}});
}

// Throws when the bytes hold no change, which the checks on reading count on.
proto::Change decode(const std::string& encoded) {
    return proto::read<proto::Changes>(encoded).changes.at(0);
}

std::string join(const EncodedChanges& changes) {
    std::string joined;
    for (const std::string& change : changes)
        joined += change;
    return joined;
}

SaveDeltaFile::SaveDeltaFile(Kind kind, const files::Path& directory, std::string account)
    : _kind(kind), _account(std::move(account)),
      // The account's id comes from outside, and must not lead to another folder.
      _path(directory / fmt::format("{}SaveDeltaBatch{}", wordsOf(kind).name, percentEncoded(_account))) {}

// The file may hold other changes even if their number is the same, so the count is dropped and
// the next store writes everything.
void SaveDeltaFile::replace(SaveDelta delta) {
    _delta = std::move(delta);
    _numStored.reset();
}

bool SaveDeltaFile::store() {
    // Comparing the numbers is enough, since between two calls of replace changes are only added
    // at the end. Without a count even an empty list goes on to write, which removes a file that
    // is still there.
    if (_numStored == changes().size())
        return true;
    try {
        write();
    } catch (const std::exception& error) {
        logError("Cannot write {} save delta batch to disk. {}", wordsOf(_kind).name, error.what());
        // A failed write may have left a part of the changes behind. Without the count, the next
        // attempt replaces the file instead of adding to it.
        _numStored.reset();
        return false;
    }
    _numStored = changes().size();
    logDebug("{} save delta batch count: {}", wordsOf(_kind).capitalised, changes().size());
    return true;
}

void SaveDeltaFile::write() {
    if (changes().empty()) {
        if (std::filesystem::exists(_path))
            files::remove(_path);
        return;
    }
    // With 600 changes in the file and 602 here, only the last two are appended. The revision in
    // the file still holds then, since it changes only with replace, which drops the count.
    if (_numStored && *_numStored >= fewChanges) {
        std::string added;
        for (std::size_t next = *_numStored; next < changes().size(); ++next) {
            appendNumber(added, static_cast<std::uint32_t>(changes()[next].size()));
            added += changes()[next];
        }
        return files::append(_path, added);
    }
    std::string bytes;
    appendText(bytes, _account);
    appendNumber(bytes, static_cast<std::uint32_t>(revision()));
    // In the local file the object says 0. Reading takes the revision from the number in front of
    // the object, for both kinds.
    const double sentRevision = _kind == Kind::server ? revision() : 0;
    appendAmfObject(bytes, changeListClass, {{"revision", sentRevision}, {"changes", join(changes())}});
    // Repeated behind the object, so that parse can tell a damaged file by a difference between
    // the two.
    appendText(bytes, _account);
    files::write(_path, bytes, files::Durable::soon);
}

SaveDelta SaveDeltaFile::read(AnalyticsService& analytics) {
    const auto& [name, capitalised] = wordsOf(_kind);
    std::error_code untold;
    // Only a file that surely isn't there counts as none. If its status can't be told, reading
    // goes on, and its outcome decides.
    if (status(_path, untold).type() == std::filesystem::file_type::not_found) {
        logDebug("read{1}SaveDeltaBatch {0}SaveDeltaBatchFile not found.", name, capitalised);
        return {};
    }
    try {
        return parse(files::read(_path), analytics);
    } catch (const files::Unreadable&) {
        // Has to come before the general handler, which would set aside a file that may be
        // readable later.
        throw;
    } catch (const std::exception& error) {
        logWarn("read{}SaveDeltaBatch {}", capitalised, error.what());
        setAside();
        return {};
    }
}

void SaveDeltaFile::setAside() {
    // Set before the move, so it holds even if the file can't be moved.
    _isSetAside = true;
    files::Path place = _path;
    place += ".unreadable";
    try {
        // Only the latest unreadable file is kept for each path; it takes the place of an earlier
        // one.
        files::move(_path, place, files::Existing::replace);
        logWarn("The file is kept as {}", place.filename().string());
    } catch (const std::exception& error) {
        logWarn("{}", error.what());
    }
}

SaveDelta SaveDeltaFile::parse(std::string_view bytes, AnalyticsService& analytics) {
    const auto& [name, capitalised] = wordsOf(_kind);
    ByteInput in(bytes);
    const std::string_view account = takeText(in);
    SaveDelta delta{.revision = static_cast<std::int32_t>(in.number<std::uint32_t>())};
    const auto list = takeAmfObject(in, changeListClass);
    if (!list)
        return refuse(analytics, "failed_to_open",
                      fmt::format("Could not load {}SaveDeltaBatchFile. Assuming it's been corrupted.", name));
    // The two copies are compared with each other first. Only when they agree does a different
    // account mean another player's file rather than damage.
    if (takeText(in) != account)
        return refuse(analytics, "corrupt", "corrupted file.");
    if (account != _account)
        return refuse(analytics, "orxid_mismatch", fmt::format("orxId mismatch ({} vs. {}).", account, _account));
    delta.changes = splitChanges(std::get<std::string>(list->at("changes")));
    takeAdded(in, delta.changes);
    logDebug("read{1}SaveDeltaBatch {0}SaveDeltaBatchFile found.", name, capitalised);
    return delta;
}

// The event is named after the kind and the reason, as in error_local_save_file_corrupt. The empty
// delta lets the caller go on as if there had been no file.
SaveDelta SaveDeltaFile::refuse(AnalyticsService& analytics, const char* event, const std::string& reason) {
    const auto& [name, capitalised] = wordsOf(_kind);
    analytics.submitEventWithAutoParameters(fmt::format("error_{}_save_file_{}", name, event), {"timestamp"});
    logWarn("read{}SaveDeltaBatch {}", capitalised, reason);
    setAside();
    return {};
}

} // namespace brisnel
