/*
 * Kills the process at a chosen file operation or message. The functions below bear the names of
 * the system's, count down at each call, and pass it on to the real one that dlsym() finds. Files
 * and messages have separate counts, and a count of 0 means that no death is due.
 */
#include "kills/Death.h"

#include <dlfcn.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <cstdio>

namespace {

std::atomic<int> fileOperationsLeft = 0;
std::atomic<int> messagesLeft = 0;

// With 2 left, the first call makes it 1 and is not the last; the second makes it 0 and is.
bool isLast(std::atomic<int>& left) {
    return left > 0 && --left == 0;
}

// SIGKILL can't be caught, so no destructor runs and no buffer is flushed.
void die() {
    kill(getpid(), SIGKILL);
}

// The unnamed parameter only gives the type. RTLD_NEXT skips the definition here, which would
// otherwise call itself forever.
template <class Function>
Function* systems(Function*, const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

} // namespace

void dieAtFileOperation(int nth) {
    fileOperationsLeft = nth;
}

void dieAtMessage(int nth) {
    messagesLeft = nth;
}

// These stand in for the system's functions in the whole program, its libraries included.

#define DEADLY(name, parameters, arguments)                                                                            \
    int name parameters noexcept {                                                                                     \
        static const auto real = systems(&name, #name);                                                                \
        if (isLast(fileOperationsLeft))                                                                                \
            die();                                                                                                     \
        return real arguments;                                                                                         \
    }

extern "C" {

// These die before the real call, so nothing of the operation has happened.
DEADLY(rename, (const char* from, const char* to), (from, to))
DEADLY(remove, (const char* file), (file))
DEADLY(unlink, (const char* file), (file))
DEADLY(ftruncate64, (int file, off64_t size), (file, size))

ssize_t send(int socket, const void* bytes, size_t size, int flags) {
    static const auto real = systems(&send, "send");
    if (isLast(messagesLeft))
        die();
    return real(socket, bytes, size, flags);
}

// Half of what is written can be there.

ssize_t write(int file, const void* bytes, size_t size) {
    // The kind of descriptor doesn't matter, so reports written to the pipe by tell() count as
    // well.
    static const auto real = systems(&write, "write");
    if (isLast(fileOperationsLeft)) {
        real(file, bytes, size / 2);
        die();
    }
    return real(file, bytes, size);
}

ssize_t pwrite64(int file, const void* bytes, size_t size, off64_t place) {
    static const auto real = systems(&pwrite64, "pwrite64");
    if (isLast(fileOperationsLeft)) {
        real(file, bytes, size / 2, place);
        die();
    }
    return real(file, bytes, size, place);
}
}
