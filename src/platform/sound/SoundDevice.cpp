#include "platform/sound/SoundDevice.h"

#include <SDL.h>
#include <dlfcn.h>

#include <utility>

namespace platform {
namespace {

void ignoreMessage(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char*, ...) {}

/// Where there is no loudspeaker, the system's sound library would write a page about it. The game just has no sound.
void silenceSoundLibrary() {
    using SetHandler = int (*)(decltype(&ignoreMessage));
    if (void* const library = dlopen("libasound.so.2", RTLD_LAZY))
        if (const auto setHandler = reinterpret_cast<SetHandler>(dlsym(library, "snd_lib_error_set_handler")))
            setHandler(&ignoreMessage);
}

} // namespace

void SoundDevice::turnOn() {
    if (isOn())
        return;
    // On a phone the game sounds along with other applications, and is silent when the phone is.
    SDL_SetHint(SDL_HINT_AUDIO_CATEGORY, "ambient");
    silenceSoundLibrary();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0)
        return;
    SDL_AudioSpec wanted{};
    wanted.freq = Sound::rate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* device, Uint8* bytes, int size) {
        static_cast<SoundDevice*>(device)->_fill(
            {reinterpret_cast<SoundFrame*>(bytes), static_cast<std::size_t>(size) / sizeof(SoundFrame)});
    };
    _id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (isOn())
        SDL_PauseAudioDevice(_id, 0);
    else
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void SoundDevice::turnOff() {
    if (!isOn())
        return;
    SDL_CloseAudioDevice(std::exchange(_id, 0));
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace platform
