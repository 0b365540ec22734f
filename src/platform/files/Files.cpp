/*
 * Reads, writes and moves files, replacing contents in one step and telling a refused read from a
 * damaged file. Reads go through readPatiently, which tries again and consults the one shared
 * RefusedFiles; write, move and remove clear a file's entry there. A write fills a Successor
 * beside the target and renames it over. write, append, move and remove first pass
 * requireWritable, which compares the application and storage folders, so those are to be set
 * before other threads start working. The functions ending in Later run the same code through the
 * Loop's background.
 */
#include "platform/files/Files.h"

#include "exchange/UserFolder.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Loop.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <map>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>

namespace platform::files {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view applicationScheme = "app:/";
constexpr std::string_view temporaryPrefix = ".temporary-";
constexpr std::string_view successorSuffix = ".new";
constexpr mode_t ownerOnly = 0600;

Path directoryOf(const Path& file) {
    return file.has_parent_path() ? file.parent_path() : Path(".");
}

// Takes the reason from errno, so call it right after the call that failed, before anything else
// can change it.
[[noreturn]] void fail(const char* what, const Path& file) {
    throw fs::filesystem_error(what, file, std::error_code(errno, std::generic_category()));
}

/// The files that the system doesn't let be read, and since when. Any thread may ask.
class RefusedFiles {
public:
    /// One more refusal. True when nobody could read the file for long, though somebody tried again and again.
    bool isLasting(const Path& file) {
        constexpr double longMs = 10'000, mostMsBetween = 60'000;
        const double now = Clock::current().sinceStart();
        const std::lock_guard lock(_mutex);
        // A first refusal starts with both times at now and so returns false. Refused at 0, 5 and
        // 10 seconds, a file is lasting at the third; a gap of more than 60 seconds starts the
        // count again.
        Refusals& known = _files.try_emplace(file, now, now).first->second;
        if (now - known.last > mostMsBetween)
            known.first = now;
        known.last = now;
        return now - known.first >= longMs;
    }
    /// It was read, or there is another in its place.
    void forget(const Path& file) {
        const std::lock_guard lock(_mutex);
        _files.erase(file);
    }

private:
    struct Refusals {
        double first;
        double last;
    };

    std::mutex _mutex;
    std::map<Path, Refusals> _files;
};

RefusedFiles& refusedFiles() {
    static RefusedFiles files;
    return files;
}

/// Whether the system is short of something, which tells nothing of the file.
bool isShortage(const std::error_code& refusal) {
    return refusal == std::errc::too_many_files_open || refusal == std::errc::too_many_files_open_in_system ||
           refusal == std::errc::not_enough_memory;
}

/// What the system refuses, it mostly grants a moment later: other threads close their files, and a card wakes up.
void readPatiently(const Path& file, const std::function<void()>& attempt) {
    // Allows four attempts with pauses of 2, 10 and 40 ms between them, 52 ms in all. Each attempt
    // has to start from nothing, as an earlier one may have stopped halfway. Exceptions that are
    // no std::system_error leave at once, since trying again is only for what the system refuses.
    constexpr std::array pausesMs{2, 10, 40};
    for (std::size_t refusals = 0;; ++refusals) {
        try {
            attempt();
            return refusedFiles().forget(file);
        } catch (const std::system_error& error) {
            if (error.code() == std::errc::no_such_file_or_directory || error.code() == std::errc::is_a_directory)
                throw;
            // The order matters: a shortage isn't counted against the file, and isLasting records
            // one refusal for a whole round of attempts. The plain filesystem_error isn't an
            // Unreadable, so callers that spare an Unreadable file can give this one up.
            if (refusals == pausesMs.size() && !isShortage(error.code()) && refusedFiles().isLasting(file))
                throw fs::filesystem_error("Can't be read any more", file, error.code());
            if (refusals == pausesMs.size())
                throw Unreadable("Cannot read", file, error.code());
        }
        std::this_thread::sleep_for(std::chrono::milliseconds(pausesMs[refusals]));
    }
}

/// An open file, closed at the end.
class Descriptor {
public:
    Descriptor(const Path& file, int flags)
        : _file(file), _descriptor(open(file.c_str(), flags | O_CLOEXEC, ownerOnly)) {
        if (_descriptor < 0)
            fail("Cannot open", _file);
    }
    ~Descriptor() { close(_descriptor); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    std::string readAll() const {
        struct stat status{};
        if (fstat(_descriptor, &status) != 0)
            fail("Cannot read", _file);
        std::string bytes(static_cast<std::size_t>(status.st_size), '\0');
        // One read may bring only a part. Of 10 bytes, 6 may come and then 4; the next read asks
        // for 0 and gets 0, which ends the loop. A file that has shrunk since fstat ends it
        // earlier, and resize cuts the rest.
        std::size_t done = 0;
        while (const std::size_t got = transferred(::read(_descriptor, bytes.data() + done, bytes.size() - done)))
            done += got;
        bytes.resize(done);
        return bytes;
    }
    void writeAll(std::string_view bytes) const {
        while (!bytes.empty())
            bytes.remove_prefix(transferred(::write(_descriptor, bytes.data(), bytes.size())));
    }
    /// Returns when the disk has everything.
    void sync() const {
        if (fsync(_descriptor) != 0)
            fail("Cannot write", _file);
    }

private:
    std::size_t transferred(ssize_t result) const {
        if (result < 0)
            fail("Cannot transfer", _file);
        return static_cast<std::size_t>(result);
    }

    // Only a reference, so the path has to live as long as the descriptor. In syncDirectoryOf, the
    // temporary path lasts until the end of the whole expression.
    const Path& _file;
    int _descriptor;
};

/// Has the disk know which files are there.
void syncDirectoryOf(const Path& file) {
    Descriptor(directoryOf(file), O_RDONLY | O_DIRECTORY).sync();
}

/// The file that is to take the place of another. It is deleted when that failed; the end of the game can leave it
/// behind, for the next attempt to write over.
class Successor {
public:
    // For save.dat this is .save.dat.new in the same folder, so that the rename stays on one disk.
    // The name is fixed, so two writes of one file at the same time would share it.
    explicit Successor(const Path& file)
        : _file(directoryOf(file) / ("." + file.filename().string() + std::string(successorSuffix))) {}
    ~Successor() {
        std::error_code ignored;
        fs::remove(_file, ignored);
    }
    Successor(const Successor&) = delete;
    Successor& operator=(const Successor&) = delete;

    const Path& file() const { return _file; }

private:
    Path _file;
};

bool isBelow(const Path& file, const Path& directory) {
    const Path whole = fs::weakly_canonical(directory);
    const Path inside = fs::weakly_canonical(file);
    // Compares whole path components, so /data/gamebox isn't below /data/game. The folder itself
    // counts as below itself.
    return std::mismatch(whole.begin(), whole.end(), inside.begin(), inside.end()).first == whole.end();
}

void requireWritable(const Path& file) {
    if (isBelow(file, applicationDirectory()) && !isBelow(file, storageDirectory()))
        throw fs::filesystem_error("The application's own files are only read", file,
                                   std::make_error_code(std::errc::read_only_file_system));
}

/// Does the work on another thread, and then tells whether it has worked.
void workLater(std::function<void()> work, Callback<void(bool)> completed) {
    Loop::current().background([work = std::move(work), completed = std::move(completed)]() -> std::function<void()> {
        try {
            work();
        } catch (const std::exception& error) {
            return [completed, message = std::string(error.what())] {
                logWarn("{0}", message);
                completed(false);
            };
        }
        return [completed] { completed(true); };
    });
}

Path& application() {
    static Path directory = fs::read_symlink("/proc/self/exe").parent_path();
    return directory;
}

Path& storage() {
    static Path directory = exchange::userFolder() / "brisnel";
    return directory;
}

} // namespace

const Path& applicationDirectory() {
    return application();
}

void setApplicationDirectory(const Path& directory) {
    application() = fs::absolute(directory).lexically_normal();
}

const Path& storageDirectory() {
    fs::create_directories(storage());
    return storage();
}

void setStorageDirectory(const Path& directory) {
    storage() = fs::absolute(directory).lexically_normal();
}

std::optional<Path> applicationFile(std::string_view address) {
    if (!address.starts_with(applicationScheme))
        return std::nullopt;
    address.remove_prefix(applicationScheme.size());
    // Further slashes have to go, since joining an absolute path would replace the application's
    // folder. When nothing but slashes is left, find_first_not_of gives npos, and min turns that
    // into the whole length.
    address.remove_prefix(std::min(address.find_first_not_of('/'), address.size()));
    // Normalizing folds the inner steps first: config/../texts.xml becomes texts.xml, while
    // config/../../texts.xml becomes ../texts.xml and is turned down.
    const Path relative = Path(address).lexically_normal();
    if (address.find('\0') != std::string_view::npos || (!relative.empty() && *relative.begin() == ".."))
        return std::nullopt;
    return applicationDirectory() / relative;
}

std::string addressOf(const Path& file) {
    const Path relative = file.lexically_relative(applicationDirectory());
    if (relative.empty() || *relative.begin() == "..")
        return "file://" + fs::absolute(file).string();
    return std::string(applicationScheme) + (relative == "." ? "" : relative.string());
}

std::vector<Path> list(const Path& directory) {
    std::vector<Path> entries;
    const auto readEntries = [&] {
        entries.clear();
        for (const fs::directory_entry& entry : fs::directory_iterator(directory))
            entries.push_back(entry.path());
    };
    if (fs::is_directory(directory))
        readPatiently(directory, readEntries);
    std::sort(entries.begin(), entries.end());
    return entries;
}

std::string read(const Path& file) {
    std::string bytes;
    readPatiently(file, [&] { bytes = Descriptor(file, O_RDONLY).readAll(); });
    return bytes;
}

void readParts(const Path& file, const std::function<void(std::istream&)>& readFrom) {
    readPatiently(file, [&] {
        std::ifstream stream(file, std::ios::binary);
        if (!stream)
            fail("Cannot open", file);
        // With badbit, a failed read throws std::ios_base::failure, which is a std::system_error
        // and so is tried again. Reaching the end of the file sets other bits and throws nothing.
        stream.exceptions(std::ios::badbit);
        readFrom(stream);
    });
}

void write(const Path& file, std::string_view bytes, Durable durable) {
    requireWritable(file);
    fs::create_directories(directoryOf(file));
    const Successor successor(file);
    {
        // O_TRUNC empties what an ended run left under this name, and O_NOFOLLOW refuses a
        // symbolic link there. The block closes the descriptor before the rename.
        const Descriptor descriptor(successor.file(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW);
        descriptor.writeAll(bytes);
        if (durable == Durable::now)
            descriptor.sync();
    }
    // With Durable::now, the bytes are synced before the rename, so that a loss of power doesn't
    // leave the name on an unfinished file. The folder is synced after it, so that the new name
    // lasts too.
    fs::rename(successor.file(), file);
    refusedFiles().forget(file);
    if (durable == Durable::now)
        syncDirectoryOf(file);
}

void append(const Path& file, std::string_view bytes) {
    requireWritable(file);
    const std::uintmax_t size = fs::file_size(file);
    try {
        Descriptor(file, O_WRONLY | O_APPEND).writeAll(bytes);
    } catch (const std::exception&) {
        fs::resize_file(file, size);
        throw;
    }
}

void removeTemporaries(const Path& directory) {
    // Don't run this while a write to the folder is under way, as its successor matches too.
    for (const Path& file : list(directory)) {
        const std::string name = file.filename();
        if (name.starts_with(temporaryPrefix) || (name.starts_with('.') && name.ends_with(successorSuffix)))
            fs::remove(file);
    }
}

Path makeTemporary(const Path& directory) {
    std::string name = directory / (std::string(temporaryPrefix) + "XXXXXX");
    const int descriptor = mkostemp(name.data(), O_CLOEXEC);
    if (descriptor < 0)
        fail("Cannot make a temporary file", directory);
    close(descriptor);
    return name;
}

void move(const Path& from, const Path& to, Existing existing) {
    requireWritable(from);
    requireWritable(to);
    fs::create_directories(directoryOf(to));
    refusedFiles().forget(from);
    refusedFiles().forget(to);
    // RENAME_NOREPLACE has the system check and move in one step, so a file that appears in
    // between isn't lost.
    const unsigned flags = existing == Existing::keep ? RENAME_NOREPLACE : 0;
    if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), flags) == 0)
        return;
    const bool isOnOtherDisk = errno == EXDEV && (existing == Existing::replace || !fs::exists(to));
    if (!isOnOtherDisk)
        fail("Cannot move", to);
    // Across disks the bytes are copied, and the original goes only when write has them on the
    // disk. A folder can't take this way, since read throws for one.
    write(to, read(from));
    fs::remove(from);
}

bool remove(const Path& file) {
    requireWritable(file);
    refusedFiles().forget(file);
    return fs::remove(file);
}

std::uint64_t freeBytes(const Path& directory) {
    return fs::space(directory).available;
}

void readLater(const Path& file, Callback<void(std::optional<std::string>)> completed) {
    Loop::current().background([file, completed = std::move(completed)]() -> std::function<void()> {
        std::optional<std::string> bytes;
        try {
            bytes = read(file);
        } catch (const std::exception& error) {
            return [completed, message = std::string(error.what())] {
                logWarn("{0}", message);
                completed(std::nullopt);
            };
        }
        // A std::function has to be copyable, and the shared pointer lets it be copied without the
        // bytes. They are moved out, so it is to run only once.
        return [completed, bytes = std::make_shared<std::optional<std::string>>(std::move(bytes))] {
            completed(std::move(*bytes));
        };
    });
}

void writeLater(const Path& file, std::string bytes, Callback<void(bool)> completed) {
    workLater([file, bytes = std::move(bytes)] { write(file, bytes); }, std::move(completed));
}

void syncLater(const Path& file, Callback<void(bool)> completed) {
    const auto sync = [file] {
        // A missing file counts as synced, and the callback gets true.
        if (!exists(file))
            return;
        Descriptor(file, O_RDONLY).sync();
        syncDirectoryOf(file);
    };
    workLater(sync, std::move(completed));
}

} // namespace platform::files
