#include "SystemCalls.h"

#include <dlfcn.h>
#include <sys/socket.h>

thread_local int diskSyncs = 0;
thread_local std::function<void()> onSend;

namespace {

template <class Function>
Function* systems(Function*, const char* name) {
    return reinterpret_cast<Function*>(dlsym(RTLD_NEXT, name));
}

} // namespace

// These stand in for the system's functions in the whole program, its libraries included.
extern "C" {

int fsync(int file) {
    static const auto real = systems(&fsync, "fsync");
    ++diskSyncs;
    return real(file);
}

int fdatasync(int file) {
    static const auto real = systems(&fdatasync, "fdatasync");
    ++diskSyncs;
    return real(file);
}

ssize_t send(int socket, const void* bytes, size_t size, int flags) {
    static const auto real = systems(&send, "send");
    if (onSend)
        onSend();
    return real(socket, bytes, size, flags);
}
}
