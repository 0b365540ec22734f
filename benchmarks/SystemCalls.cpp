/*
 * Counts disk syncs and texture bytes for each thread and calls a hook before a send. The
 * functions below bear the system's own names, so calls land here first, leave their mark and go
 * on to the real function, which is looked up at the first call and then kept.
 */
#include "SystemCalls.h"

#include <SDL_render.h>
#include <dlfcn.h>
#include <sys/socket.h>

thread_local int diskSyncs = 0;
thread_local double textureBytes = 0;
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

int SDL_UpdateTexture(SDL_Texture* texture, const SDL_Rect* part, const void* pixels, int pitch) {
    static const auto real = systems(&SDL_UpdateTexture, "SDL_UpdateTexture");
    int height = 0;
    SDL_QueryTexture(texture, nullptr, nullptr, nullptr, &height);
    // The pitch is the bytes in a row, so a part of 10 rows at a pitch of 400 adds 4000. A null
    // part means the whole texture, hence the height asked for above.
    textureBytes += static_cast<double>(pitch) * (part ? part->h : height);
    return real(texture, part, pixels, pitch);
}

ssize_t send(int socket, const void* bytes, size_t size, int flags) {
    static const auto real = systems(&send, "send");
    if (onSend)
        onSend();
    return real(socket, bytes, size, flags);
}
}
