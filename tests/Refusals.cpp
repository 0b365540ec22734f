/*
 * Makes calls of the system and of SDL fail on demand. The functions at the end bear the names of
 * the real ones, so that calls land here first; they are refused or handed on to the real ones.
 * Refusals and BadSectors only write down what has to fail while they stand. Those notes are
 * shared by the whole program under one mutex, which a thread mustn't hold when it opens a file,
 * since opening takes it too.
 */
#include "Refusals.h"

#include <SDL.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <pthread.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cerrno>
#include <cstdarg>
#include <cstdio>
#include <mutex>
#include <string_view>

namespace {

struct Refused {
    int left = 0;
    std::string part;
};

std::mutex mutex;
std::atomic<int> waitsForDisk = 0;

// The entry is found by the call's number in the enum, so a further kind in Refusals::Call needs a
// longer array.
Refused& refused(Refusals::Call call) {
    // Never destroyed, since files are opened until the very end.
    static auto& calls = *new std::array<Refused, 7>;
    return calls[static_cast<std::size_t>(call)];
}

bool isRefused(Refusals::Call call, std::string_view path = {}) {
    const std::lock_guard lock(mutex);
    Refused& next = refused(call);
    // An empty part is found in any path. Calls that name no file come with an empty path, so they
    // aren't refused when a part is set.
    if (next.left == 0 || path.find(next.part) == std::string_view::npos)
        return false;
    --next.left;
    return true;
}

/// They are held, so that no other file gets their number.
std::vector<int>& unreadable() {
    static auto& descriptors = *new std::vector<int>;
    return descriptors;
}

bool isOnBadSector(const char* path) {
    const std::lock_guard lock(mutex);
    struct stat file{};
    // Device and inode stay with a file when it is renamed, and a new file under its old name has
    // another inode. For a descriptor of -1, from a file that couldn't be opened, fstat fails and
    // nothing matches.
    return !unreadable().empty() && stat(path, &file) == 0 && std::ranges::any_of(unreadable(), [&](int descriptor) {
        struct stat bad{};
        return fstat(descriptor, &bad) == 0 && bad.st_dev == file.st_dev && bad.st_ino == file.st_ino;
    });
}

/// Whether a thread is the game's. The driver of the GPU waits for its own for ever.
bool isOfGame(const void* caller) {
    Dl_info library;
    // std::thread starts its threads from within libstdc++, so the call comes from that library.
    // One that calls pthread_create by itself has another name here.
    return dladdr(caller, &library) && std::string_view(library.dli_fname).find("libstdc++") != std::string_view::npos;
}

template <class Function>
Function* systems(Function*, const char* name) {
    // RTLD_NEXT finds the definition after ours. A plain lookup could find ours again, which would
    // then call itself without end. The first parameter only gives the type.
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

} // namespace

Refusals::Refusals(Call call, int times, std::string part) : _call(call), _times(times) {
    const std::lock_guard lock(mutex);
    // There is one entry for a kind, so a second Refusals of the same kind replaces the first, and
    // the one that ends first ends both.
    refused(call) = {times, std::move(part)};
}

Refusals::~Refusals() {
    const std::lock_guard lock(mutex);
    refused(_call) = {};
}

int Refusals::count() const {
    const std::lock_guard lock(mutex);
    // With 3 times asked for and two calls refused, left is 1 and this gives 2.
    return _times - refused(_call).left;
}

BadSectors::BadSectors(const std::vector<std::filesystem::path>& files) {
    for (const auto& file : files) {
        // Opened before the lock is taken, as our open comes to isOnBadSector, which locks the
        // same mutex. O_PATH gives a descriptor that stands for the file without reading it.
        const int descriptor = open(file.c_str(), O_PATH | O_CLOEXEC);
        const std::lock_guard lock(mutex);
        unreadable().push_back(descriptor);
    }
}

BadSectors::~BadSectors() {
    // The list is common to the program, so this also frees the files of another BadSectors that
    // still stands.
    const std::lock_guard lock(mutex);
    std::ranges::for_each(unreadable(), close);
    unreadable().clear();
}

int countWaitsForDisk() {
    return waitsForDisk;
}

// These stand in for the system's functions in the whole program, its libraries included.

#define REFUSABLE(type, name, parameters, arguments, call, path, failure)                                              \
    type name parameters {                                                                                             \
        static const auto real = systems(&name, #name);                                                                \
        if (!isRefused(Refusals::Call::call, path))                                                                    \
            return real arguments;                                                                                     \
        errno = EMFILE;                                                                                                \
        return failure;                                                                                                \
    }

extern "C" {

/// What lists a folder opens it by this one.
int openat(int folder, const char* path, int flags, ...) {
    static const auto real = systems(&openat, "openat");
    va_list rest;
    va_start(rest, flags);
    const int mode = flags & (O_CREAT | O_TMPFILE) ? va_arg(rest, int) : 0;
    va_end(rest);
    const bool isBad = (flags & O_ACCMODE) == O_RDONLY && isOnBadSector(path);
    if (!isBad && !isRefused(Refusals::Call::openFile, path))
        return real(folder, path, flags, mode);
    errno = isBad ? EIO : EMFILE;
    return -1;
}

int open(const char* path, int flags, ...) {
    va_list rest;
    va_start(rest, flags);
    const int mode = flags & (O_CREAT | O_TMPFILE) ? va_arg(rest, int) : 0;
    va_end(rest);
    return openat(AT_FDCWD, path, flags, mode);
}

int fsync(int file) {
    static const auto real = systems(&fsync, "fsync");
    // On Linux the main thread's id is that of the process. The call counts even when it is
    // refused below.
    waitsForDisk += gettid() == getpid();
    if (!isRefused(Refusals::Call::syncFile))
        return real(file);
    errno = EIO;
    return -1;
}

int pthread_create(pthread_t* thread, const pthread_attr_t* attributes, void* (*run)(void*), void* argument) {
    static const auto real = systems(&pthread_create, "pthread_create");
    // The caller is checked first, so that a driver's threads use up no refusal. The error is
    // returned, as pthread_create doesn't report by errno.
    if (isOfGame(__builtin_return_address(0)) && isRefused(Refusals::Call::makeThread))
        return EAGAIN;
    return real(thread, attributes, run, argument);
}

FILE* fopen64(const char* path, const char* mode) {
    static const auto real = systems(&fopen64, "fopen64");
    const bool isBad = *mode == 'r' && isOnBadSector(path);
    if (!isBad && !isRefused(Refusals::Call::openFile, path))
        return real(path, mode);
    errno = isBad ? EIO : EMFILE;
    return nullptr;
}

FILE* fopen(const char* path, const char* mode) {
    return fopen64(path, mode);
}

// What these return when refused is what SDL gives for a failure: null, or 0 for a device. The
// last one says that the device has stopped, as if it had been lost.
REFUSABLE(SDL_Texture*, SDL_CreateTexture, (SDL_Renderer * renderer, Uint32 format, int access, int width, int height),
          (renderer, format, access, width, height), makeTexture, "", nullptr)
REFUSABLE(SDL_Renderer*, SDL_CreateRenderer, (SDL_Window * window, int index, Uint32 flags), (window, index, flags),
          makeGpuContext, "", nullptr)
REFUSABLE(SDL_AudioDeviceID, SDL_OpenAudioDevice,
          (const char* device, int isCapture, const SDL_AudioSpec* wanted, SDL_AudioSpec* got, int changes),
          (device, isCapture, wanted, got, changes), openLoudspeaker, "", 0)
REFUSABLE(SDL_AudioStatus, SDL_GetAudioDeviceStatus, (SDL_AudioDeviceID device), (device), keepLoudspeaker, "",
          SDL_AUDIO_STOPPED)
}
