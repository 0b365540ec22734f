#pragma once

#include "platform/core/Callback.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <iosfwd>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// What the game does with files, beyond std::filesystem. Bytes and text are both a std::string. A failure throws, and
/// leaves the file that was there before as it was.
namespace platform::files {

using Path = std::filesystem::path;

/// The folder that the application was installed with, which is only read.
const Path& applicationDirectory();
void setApplicationDirectory(const Path& directory);
/// The private folder that the game writes to. It exists.
const Path& storageDirectory();
void setStorageDirectory(const Path& directory);

/// The file that an address such as "app:/config/texts.xml" names; none when it names no file of the application.
std::optional<Path> applicationFile(std::string_view address);
/// The address of a file: "app:/…" for one of the application, else "file://…".
std::string addressOf(const Path& file);

/// The entries of a folder, sorted by name; nothing when there is no such folder.
std::vector<Path> list(const Path& directory);

/// The system doesn't let a file be read now, as when too many are open or a card doesn't answer. So nobody knows what
/// is in it: it is neither damaged nor absent, and whoever catches this deletes nothing, writes nothing over it, and
/// tries again later. When that has lasted for ten seconds, as on a bad sector, it won't be read again: then the error
/// is another one, as for a damaged file, and there has to be a new one in its place.
class Unreadable : public std::filesystem::filesystem_error {
public:
    using filesystem_error::filesystem_error;
};

/// Throws Unreadable after some attempts, and another error when there is no such file, or something else in its place.
std::string read(const Path& file);
/// The same for who needs parts of a large file. What the function throws by itself tells of the contents.
void readParts(const Path& file, const std::function<void(std::istream&)>& readFrom);

/// When bytes have to be on the disk itself, and so outlast a loss of power. The end of the game they outlast anyway.
enum class Durable { now, soon };

/// Replaces the whole file at once, and makes the folders that it needs.
void write(const Path& file, std::string_view bytes, Durable durable = Durable::now);

/// Adds to the end of a file that there is. The end of the game meanwhile can leave a part of the bytes there.
void append(const Path& file, std::string_view bytes);

/// Makes a new, empty file that only the user may read, in the system's folder for such files or in another.
Path makeTemporary(const Path& directory = std::filesystem::temp_directory_path());

/// Deletes the temporary files in a folder: what a run that was killed has left there.
void removeTemporaries(const Path& directory);

enum class Existing { keep, replace };
/// Gives a file another place, also on another disk, and makes the folders that it needs. Throws when there is a file
/// already that is to be kept.
void move(const Path& from, const Path& to, Existing existing);

/// False when there was no such file.
bool remove(const Path& file);

/// What the user can still write to the disk that the folder is on.
std::uint64_t freeBytes(const Path& directory);

/// The same without holding up the frame. The callback comes later, with the bytes or with none when it failed.
void readLater(const Path& file, Callback<void(std::optional<std::string>)> completed);
/// The callback comes when the bytes are on the disk, with true, or with false when that failed. Wait for it before you
/// write the same file again.
void writeLater(const Path& file, std::string bytes, Callback<void(bool)> completed);
/// Has the disk itself take a file that was written with Durable::soon, as quickly as it can. The callback tells
/// whether it has.
void syncLater(const Path& file, Callback<void(bool)> completed = {});

} // namespace platform::files
