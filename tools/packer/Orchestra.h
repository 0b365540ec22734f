#pragma once

#include "packer/Loudness.h"
#include "packer/Source.h"

#include <compare>
#include <map>
#include <memory>

namespace packer {

/// How the pitch of a note moves.
struct Bend {
    /// How many semitones higher the note begins, and the seconds in which it comes down.
    double fall = 0;
    double seconds = 1;
    /// How far it swings around its pitch once it has settled, in semitones.
    double vibrato = 0;

    auto operator<=>(const Bend&) const = default;
};

/// Recorded instruments, played by FluidSynth from the font of sounds that the system has. Each tune has an orchestra
/// of its own, which so plays the same each time.
class Orchestra {
public:
    /// The path of the font that has the instruments.
    static const std::filesystem::path font;

    /// Complains at that place if there is no such font.
    explicit Orchestra(const Place& place, const std::filesystem::path& font = Orchestra::font);
    ~Orchestra();

    /// Who plays the instrument, by the font's name for it.
    int seat(const std::string& instrument, const Place& place);
    /// Whether the seat has drums, which have names instead of notes.
    bool hasDrums(int seat) const;

    /// A note as both ears hear it. Its key is that of a piano, where 69 is A4; its strength goes up to 127. Notes of
    /// the same strength are about as loud as each other, whatever the instrument.
    Ears play(int seat, int key, int strength, double seconds, const Bend& bend);

private:
    struct Device;

    Ears record(int seat, int key, int strength, double seconds, const Bend& bend);

    std::unique_ptr<Device> _device;
    /// What evens the keys out, by seat and key.
    std::map<std::pair<int, int>, double> _levels;
};

/// The key that a drum has, such as "conga".
int drumKey(const std::string& name, const Place& place);

} // namespace packer
