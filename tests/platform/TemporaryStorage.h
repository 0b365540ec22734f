#pragma once

#include "platform/files/Files.h"

/// Gives a test a storage folder of its own, and takes it away again.
class TemporaryStorage {
public:
    TemporaryStorage() {
        remove(_directory);
        create_directory(_directory);
        platform::files::setStorageDirectory(_directory);
    }
    ~TemporaryStorage() { remove_all(_directory); }
    TemporaryStorage(const TemporaryStorage&) = delete;
    TemporaryStorage& operator=(const TemporaryStorage&) = delete;

    const platform::files::Path& directory() const { return _directory; }
    platform::files::Path operator/(const char* name) const { return _directory / name; }

private:
    platform::files::Path _directory = platform::files::makeTemporary();
};
