#pragma once

#include "platform/files/Files.h"

#include <map>

namespace platform {

/// Small secrets by name, such as the session's token. They are encrypted on the disk with a key that each installation
/// makes for itself. What is stored outlasts the end of the game at once.
class KeyStore {
public:
    explicit KeyStore(files::Path directory = files::storageDirectory()) : _directory(std::move(directory)) {}

    /// None when there is no such entry. An empty text is an entry.
    std::optional<std::string> get(const std::string& name) const;
    void set(const std::string& name, std::string_view bytes);
    void remove(const std::string& name);
    /// Removes every entry, also from a disk that is full.
    void clear();
    /// Has what is stored outlast a loss of power as well, in a moment.
    void syncLater() const;

private:
    using Entries = std::map<std::string, std::string>;

    Entries load() const;
    void save(const Entries& entries) const;
    files::Path keyFile() const { return _directory / "keystore.key"; }
    files::Path entriesFile() const { return _directory / "keystore.bin"; }

    files::Path _directory;
};

} // namespace platform
