#pragma once

#include "packer/Source.h"

namespace packer {

/// What one key does in a part.
struct Note {
    /// As the source has it.
    std::string name;
    /// The key of a piano, where 69 is A4.
    double key;
    /// In steps.
    double start;
    double length;
    /// 1 for a strong note, -1 for a soft one.
    int accent;
    /// How many semitones higher the note begins that slides here from the one before.
    double slide;
    /// Which key of a chord it is, and of how many.
    int place;
    int keys;
};

/// The notes of a part: see Synthesiser.h.
std::vector<Note> readNotes(Words& words, bool areDrums);

} // namespace packer
