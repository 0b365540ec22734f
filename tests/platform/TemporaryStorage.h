/*
 * Points the storage directory and XDG_DATA_HOME at a new folder for as long as the object lives.
 * Both belong to the whole process, so two such objects should not overlap.
 */
#pragma once

#include "platform/files/Files.h"

#include <cstdlib>
#include <optional>
#include <string>

/// Gives a test a storage folder of its own, which is also its user's, and takes it away again.
class TemporaryStorage {
public:
    TemporaryStorage() {
        if (const char* const before = std::getenv(userFolder))
            _userFolderBefore = before;
        // A file at this path would keep the folder from being made.
        remove(_directory);
        create_directory(_directory);
        setenv(userFolder, _directory.c_str(), 1);
        platform::files::setStorageDirectory(_directory);
    }
    ~TemporaryStorage() {
        // A variable that was not set before is removed again, since an empty one is not the same.
        if (_userFolderBefore)
            setenv(userFolder, _userFolderBefore->c_str(), 1);
        else
            unsetenv(userFolder);
        remove_all(_directory);
    }
    // A copy would delete the folder while the other still uses it.
    TemporaryStorage(const TemporaryStorage&) = delete;
    TemporaryStorage& operator=(const TemporaryStorage&) = delete;

    const platform::files::Path& directory() const { return _directory; }
    platform::files::Path operator/(const char* name) const { return _directory / name; }

private:
    static constexpr const char* userFolder = "XDG_DATA_HOME";

    platform::files::Path _directory = platform::files::makeTemporary();
    std::optional<std::string> _userFolderBefore;
};
