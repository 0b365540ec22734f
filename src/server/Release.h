#pragma once

#include "proto/BrisnelConfig.h"
#include "proto/Player.h"
#include "proto/PushMessagesConfig.h"
#include "proto/StoreConfig.h"
#include "server/TournamentPlan.h"

#include <chrono>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>

namespace server {

/// A release of the content as the server has read it: whole, sound, and never changed. So all that a request goes by
/// belongs together.
struct Release {
    struct File {
        std::filesystem::path path;
        std::string bytes;
    };

    /// Lists the packs and all files beside them. It is written last, so a new one is a new release.
    std::string index;
    /// Those beside the packs, by the names that the index gives them.
    std::map<std::string, File> files;

    // What the server itself goes by. Content without a catalogue isn't the game's, and has none of it.
    proto::BrisnelConfig catalogue;
    proto::BasePlayer newPlayer;
    proto::StoreConfig store;
    TournamentPlan tournaments;
    proto::PushMessagesConfig pushMessages;

    /// None when the release has no such file.
    const File* find(const std::string& name) const;
};

/// Reads what is released in the folder now. Throws when anything is missing, or isn't sound.
Release readRelease(const std::filesystem::path& folder);

/// Follows what is released in a folder.
class Releases {
public:
    explicit Releases(std::filesystem::path folder) : _folder(std::move(folder)) {}

    const std::filesystem::path& folder() const { return _folder; }
    /// The newest release. As long as that can't be read, the one before it goes on, with a line in the log; throws
    /// when there is none.
    std::shared_ptr<const Release> current();
    /// How long one that can't be read is left alone: it may lack a file for a moment only.
    std::chrono::milliseconds patience{1000};

private:
    const std::filesystem::path _folder;
    std::mutex _mutex;
    std::shared_ptr<const Release> _current;
    /// Why the newest can't be read.
    std::string _problem;
    std::chrono::steady_clock::time_point _nextTry;
};

} // namespace server
