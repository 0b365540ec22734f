#pragma once

#include "packer/Source.h"
#include "platform/sound/Sound.h"

namespace packer {

/// Plays a ".synth" source: instruments, and the notes that they play.
///
///     tempo 90                                # beats a minute; without it, a beat is a second
///     bar 3                                   # beats, the first of which is the strongest; else 4
///     swing 0.57                              # when the second half of a beat comes; else 0.5
///     loop 16                                 # beats, after which the sound goes on with its start
///     reverb 0.3 seconds=1.5
///     loudness -18                            # to the ear, in decibels; or "peak 0.5" for its highest sample
///     instrument flute  plays="Pan Flute" fall=-0.4,0.1 vibrato=0.1
///     instrument hands  plays="Standard"
///     instrument bell  release=2
///         wave 1    decay=2                   # multiple of the note, loudness, and seconds until it has died away
///         wave 2.8  level=0.4 decay=0.8
///         noise 4000  level=0.1 decay=0.02    # around that many hertz
///     bell step=0.5 at=4,20 level=0.8 pan=-0.3   C5 E5+G5! . - | ~C6?
///     hands repeat=4                             conga - clap conga?
///
/// "like NAME" begins as the source NAME beside it does, with all but its notes. "play NAME" plays it whole, with the
/// instruments that are here already instead of its own of the same name, and after "transpose 3" three semitones
/// higher.
///
/// Each word of a part is a step: a note or several, "." for the last ones to go on, "-" for silence. "!" has them
/// played hard, "?" softly, and "~" slides there from the note before. "|" is only there to be read. repeat=4 plays the
/// part four times in a row, and at=4,20 from beat 4 and again from beat 20.
///
/// What "plays" names is a recorded instrument: see Orchestra.h. Drums, as of "Standard", have words for notes. fall
/// begins a note that many semitones higher, and comes down within the seconds after the comma; vibrato is in
/// semitones, too. strum=0.01 are the seconds between the strings of a chord, and release=0.3 damps a note that would
/// ring longer. Where there is a tempo, people play: a little late, and with the stresses of the bar. The level of a
/// recorded instrument is how loud it is to the ear, whatever it plays.
std::vector<platform::SoundFrame> synthesise(const std::filesystem::path& source);

/// The text of the source, and of the one that it is like.
std::string synthesiserText(const std::filesystem::path& source);

} // namespace packer
