#pragma once

#include "packer/Instrument.h"
#include "packer/Source.h"

namespace packer {

/// An instrument made of waves and noise. The words are the rest of its line, whose children are its parts.
class Waves : public Instrument {
public:
    Waves(Words& words, const std::vector<Line>& parts);

    Ears play(const Tone& tone) override;

private:
    /// A sine at a multiple of the note's frequency, or noise around a frequency of its own.
    struct Partial {
        enum class Kind { wave, noise };

        Kind kind;
        double frequency;
        double level;
        /// The seconds until it has died away; 0 never does.
        double decay;
    };

    template <class Source>
    void add(Samples& samples, const Partial& partial, const Tone& tone, Source source) const;
    double envelope(double time, double length) const;

    /// Seconds.
    double _attack;
    double _release;
    /// How far the pitch of what tells the ears apart is off, in hundredths of a semitone: it makes a sound wide.
    double _spread;
    std::vector<Partial> _partials;
};

} // namespace packer
