#pragma once

#include "packer/Instrument.h"
#include "packer/Source.h"

#include <memory>

namespace packer {

/// Recorded instruments, played by FluidSynth from the font of sounds that the system has. Each tune has an orchestra
/// of its own, which so plays the same each time.
class Orchestra {
public:
    /// The path of the font.
    static const std::filesystem::path standardFont;

    /// Complains at that place if there is no such font.
    explicit Orchestra(const Place& place, const std::filesystem::path& font = standardFont);
    ~Orchestra();

    /// The instrument of that name in the font, for as long as there is the orchestra. Its notes are as loud to the ear
    /// as those of all others, whatever the key, and so are its chords.
    std::unique_ptr<Instrument> instrument(const std::string& name, const Place& place);

private:
    class Recorded;
    struct Device;

    std::unique_ptr<Device> _device;
};

} // namespace packer
