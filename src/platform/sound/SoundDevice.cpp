#include "platform/sound/SoundDevice.h"

#include "platform/runtime/Loop.h"

#include <SDL.h>
#include <dlfcn.h>

#include <mutex>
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

/// Held while the sound library is started or ended.
std::mutex library;

void close(SDL_AudioDeviceID device) {
    const std::lock_guard lock(library);
    SDL_CloseAudioDevice(device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

} // namespace

SoundDevice::~SoundDevice() {
    if (isOn())
        close(_id);
}

void SoundDevice::turnOn() {
    const std::unique_lock lock(library, std::try_to_lock);
    if (isOn() || !lock)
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

bool SoundDevice::isLost() const {
    return isOn() && SDL_GetAudioDeviceStatus(_id) == SDL_AUDIO_STOPPED;
}

void SoundDevice::turnOff() {
    if (!isOn())
        return;
    SDL_PauseAudioDevice(_id, 1);
    Loop::current().background([device = std::exchange(_id, 0)]() -> std::function<void()> {
        close(device);
        return {};
    });
}

} // namespace platform
