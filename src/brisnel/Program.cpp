#include "brisnel/Program.h"

#include "brisnel/showcase/Showcase.h"
#include "platform/files/Files.h"

using namespace platform;

namespace brisnel {

Program::Program(const Options& options) : _loop(options.isDriven ? &_clock : nullptr) {
    Device::current() = Device::of(options.profile);
    if (options.dataDirectory)
        files::setStorageDirectory(*options.dataDirectory);
    if (options.isDriven)
        _steppedTime.emplace(_clock);
    startSound(options);
    _stage = create<NativeStage>(options.width, options.height, options.visibility);
    _showcase = create<Showcase>(_stage);
}

Program::~Program() {
    // The end of the recording.
    _mixer->catchUp();
}

void Program::startSound(const Options& options) {
    const bool isHeard = options.visibility == NativeStage::Visibility::onScreen && !options.isDriven;
    _mixer.emplace(isHeard && !options.soundFile ? Mixer::Output::loudspeaker : Mixer::Output::clock);
    if (!options.soundFile)
        return;
    _soundFile.open(*options.soundFile, std::ios::binary);
    if (!_soundFile)
        throw std::runtime_error("Can't write " + options.soundFile->string());
    _soundWriter.emplace(_soundFile, soundFormatOf(*options.soundFile));
    _mixer->onPlayed = [this](std::span<const SoundFrame> frames) { _soundWriter->write(frames); };
}

const std::shared_ptr<EventDispatcher>& Program::bus() const {
    return _showcase->bus();
}

} // namespace brisnel
