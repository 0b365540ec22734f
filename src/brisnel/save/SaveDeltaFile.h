#pragma once

#include "platform/files/Files.h"
#include "proto/SaveChange.h"

namespace brisnel {

class AnalyticsService;

/// Changes in their order, each as the bytes of a Changes message of its own: put together they are one message.
using EncodedChanges = std::vector<std::string>;
std::string encode(const proto::Change& change);
std::string join(const EncodedChanges& changes);

/// Changes, and the revision of the player's state that they build on.
struct SaveDelta {
    std::int32_t revision = 0;
    EncodedChanges changes = {};

    bool operator==(const SaveDelta&) const = default;
};

/// One of the two files that keep an account's changes until the server has accepted them.
///
/// The file is replaced as a whole. When it holds many changes, a new one is only added behind them, so that playing
/// without the server doesn't get slower.
class SaveDeltaFile {
public:
    /// What was sent, and what waits to be sent.
    enum class Kind { server, local };

    SaveDeltaFile(Kind kind, const files::Path& directory, std::string account);

    bool exists() const;

    /// Has the file keep these changes, for that revision of the player's state; without changes there is no file.
    /// Compared with the last time, changes of the same revision may only have been added. False when it fails.
    bool write(const EncodedChanges& changes, std::int32_t version);

    /// Has the disk itself take what was written, and tells whether it has.
    void syncLater(Callback<void(bool)> completed = {}) const { files::syncLater(_path, std::move(completed)); }

    /// What an earlier run has left. A file that is damaged, or another account's, is moved aside. Throws when the
    /// system doesn't let it be read now.
    SaveDelta read(AnalyticsService& analytics);

    /// Keeps changes that the server doesn't take, but out of the way of the next.
    void setAside(const EncodedChanges& changes, std::int32_t version);

private:
    /// What the file is known to hold.
    struct Content {
        std::int32_t version;
        std::size_t count;
    };

    void moveAside();
    void remove();
    void append(const std::string& change);
    void replace(const EncodedChanges& changes, std::int32_t version);
    SaveDelta parse(std::string_view bytes, AnalyticsService& analytics);
    SaveDelta refuse(AnalyticsService& analytics, const char* event, const std::string& reason);

    Kind _kind;
    std::string _account;
    files::Path _path;
    std::optional<Content> _content;
};

} // namespace brisnel
