#pragma once

#include "platform/files/Files.h"
#include "proto/SaveChange.h"

namespace brisnel {

class AnalyticsService;

/// Changes in their order, each as the bytes of a Changes message of its own: put together they are one message.
using EncodedChanges = std::vector<std::string>;
std::string encode(const proto::Change& change);
proto::Change decode(const std::string& encoded);
std::string join(const EncodedChanges& changes);

/// Changes, and the revision of the player's state that they build on.
struct SaveDelta {
    std::int32_t revision = 0;
    EncodedChanges changes = {};

    bool operator==(const SaveDelta&) const = default;
};

/// One of the two files that keep an account's changes until the server has accepted them, and what is to be in it.
///
/// The file is replaced as a whole. When it holds many changes, a new one is only added behind them, so that playing
/// without the server doesn't get slower.
class SaveDeltaFile {
public:
    /// What was sent, and what waits to be sent.
    enum class Kind { server, local };

    SaveDeltaFile(Kind kind, const files::Path& directory, std::string account);

    const EncodedChanges& changes() const { return _delta.changes; }
    std::int32_t revision() const { return _delta.revision; }
    void add(std::string change) { _delta.changes.push_back(std::move(change)); }
    void replace(SaveDelta delta);

    /// Brings the file up to date; without changes there is none. False when the disk doesn't take it.
    bool store();
    /// Has the disk itself take what was stored, and tells whether it has.
    void syncLater(Callback<void(bool)> completed = {}) const { files::syncLater(_path, std::move(completed)); }

    /// What an earlier run has left. A file that is damaged, can't be read any more, or is another account's, is set
    /// aside. Throws files::Unreadable when that is so only now.
    SaveDelta read(AnalyticsService& analytics);
    /// Whether there was one that had to be.
    bool isSetAside() const { return _isSetAside; }

private:
    void write();
    SaveDelta parse(std::string_view bytes, AnalyticsService& analytics);
    SaveDelta refuse(AnalyticsService& analytics, const char* event, const std::string& reason);
    /// Keeps the file, but out of the way of the next.
    void setAside();

    Kind _kind;
    std::string _account;
    files::Path _path;
    SaveDelta _delta;
    /// How many of the changes the file has; none when it holds anything else.
    std::optional<std::size_t> _numStored;
    bool _isSetAside = false;
};

} // namespace brisnel
