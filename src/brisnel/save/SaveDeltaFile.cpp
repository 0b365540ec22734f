#include "brisnel/save/SaveDeltaFile.h"

#include "brisnel/common/analytics/AnalyticsService.h"
#include "platform/core/Log.h"
#include "platform/files/Amf.h"
#include "platform/http/HttpRequest.h"
#include "proto/SaveChange.h"

#include <algorithm>

namespace brisnel {
namespace {

constexpr const char* changeListClass = "com.ombrix.sorbel.save.change.ChangeList";
/// Up to here, the time to replace the file hardly depends on its size. Only who plays for long without the server gets
/// beyond.
constexpr std::size_t fewChanges = 500;

/// The words that files, events and log lines name the two files by.
struct Words {
    const char* name;
    const char* capitalised;
};
const Words& wordsOf(SaveDeltaFile::Kind kind) {
    static constexpr Words server{"server", "Server"}, local{"local", "Local"};
    return kind == SaveDeltaFile::Kind::server ? server : local;
}

void appendText(std::string& bytes, std::string_view text) {
    appendNumber(bytes, static_cast<std::uint16_t>(text.size()));
    bytes += text;
}

std::string_view takeText(ByteInput& in) {
    return in.take(in.number<std::uint16_t>());
}

/// The changes that were added behind the others, but not one that the end of the game has cut short.
void takeAdded(ByteInput& in, EncodedChanges& changes) {
    while (in.rest().size() > sizeof(std::uint32_t)) {
        const auto size = in.number<std::uint32_t>();
        if (size > in.rest().size())
            return;
        changes.emplace_back(in.take(size));
    }
}

} // namespace

std::string encode(const proto::Change& change) {
    return proto::write(proto::Changes{.changes = {change}});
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

bool SaveDeltaFile::exists() const {
    return std::filesystem::exists(_path);
}

bool SaveDeltaFile::write(const EncodedChanges& changes, std::int32_t version) {
    const bool isSameVersion = _content && (_content->version == version || changes.empty());
    if (isSameVersion && _content->count == changes.size())
        return true;
    try {
        if (changes.empty())
            remove();
        else if (isSameVersion && _content->count + 1 == changes.size() && changes.size() > fewChanges)
            append(changes.back());
        else
            replace(changes, version);
    } catch (const std::exception& error) {
        logError("Cannot write {} save delta batch to disk. {}", wordsOf(_kind).name, error.what());
        _content.reset();
        return false;
    }
    _content = {version, changes.size()};
    logDebug("{} save delta batch count: {}", wordsOf(_kind).capitalised, changes.size());
    return true;
}

void SaveDeltaFile::remove() {
    if (exists())
        files::remove(_path);
}

void SaveDeltaFile::append(const std::string& change) {
    std::string bytes;
    appendNumber(bytes, static_cast<std::uint32_t>(change.size()));
    files::append(_path, bytes + change);
}

void SaveDeltaFile::replace(const EncodedChanges& changes, std::int32_t version) {
    std::string bytes;
    appendText(bytes, _account);
    appendNumber(bytes, static_cast<std::uint32_t>(version));
    const double revision = _kind == Kind::server ? version : 0;
    appendAmfObject(bytes, changeListClass, {{"revision", revision}, {"changes", join(changes)}});
    appendText(bytes, _account);
    files::write(_path, bytes, files::Durable::soon);
}

SaveDelta SaveDeltaFile::read(AnalyticsService& analytics) {
    const auto& [name, capitalised] = wordsOf(_kind);
    if (!exists()) {
        logDebug("read{1}SaveDeltaBatch {0}SaveDeltaBatchFile not found.", name, capitalised);
        return {};
    }
    const std::string bytes = files::read(_path);
    try {
        return parse(bytes, analytics);
    } catch (const std::exception& error) {
        logWarn("read{}SaveDeltaBatch {}", capitalised, error.what());
        moveAside();
        return {};
    }
}

void SaveDeltaFile::setAside(const EncodedChanges& changes, std::int32_t version) {
    _content.reset();
    write(changes, version);
    moveAside();
}

void SaveDeltaFile::moveAside() {
    _content.reset();
    files::Path place = _path;
    place += ".unreadable";
    try {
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
    if (takeText(in) != account)
        return refuse(analytics, "corrupt", "corrupted file.");
    if (account != _account)
        return refuse(analytics, "orxid_mismatch", fmt::format("orxId mismatch ({} vs. {}).", account, _account));
    for (const proto::Change& change : proto::read<proto::Changes>(std::get<std::string>(list->at("changes"))).changes)
        delta.changes.push_back(encode(change));
    takeAdded(in, delta.changes);
    logDebug("read{1}SaveDeltaBatch {0}SaveDeltaBatchFile found.", name, capitalised);
    return delta;
}

SaveDelta SaveDeltaFile::refuse(AnalyticsService& analytics, const char* event, const std::string& reason) {
    const auto& [name, capitalised] = wordsOf(_kind);
    analytics.submitEventWithAutoParameters(fmt::format("error_{}_save_file_{}", name, event), {"timestamp"});
    logWarn("read{}SaveDeltaBatch {}", capitalised, reason);
    moveAside();
    return {};
}

} // namespace brisnel
