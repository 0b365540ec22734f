#include "packer/Synthesiser.h"

#include "packer/Orchestra.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <map>
#include <numbers>
#include <random>
#include <set>

namespace packer {
namespace {

using platform::Sound;
using platform::SoundFrame;

constexpr double fullTurn = 2 * std::numbers::pi;

double toPositive(const std::string& text, const Place& place) {
    const double value = toNumber(text, place);
    if (value > 0)
        return value;
    throw SourceError(place, fmt::format("\"{}\" should be above 0", text));
}

double positive(Words& words, std::string_view key, double otherwise) {
    const auto text = words.setting(key);
    return text ? toPositive(*text, words.place()) : otherwise;
}

/// What a decay of that many seconds leaves after each sample: a thousandth in the end. 0 never dies away.
double decayFactor(double seconds) {
    return seconds > 0 ? std::pow(0.001, 1 / (seconds * sampleRate)) : 1;
}

/// A sine at a multiple of the note's frequency, or noise around a frequency of its own.
struct Partial {
    enum class Kind { wave, noise };

    Kind kind;
    double frequency;
    double level;
    double decay;
};

struct Instrument {
    explicit Instrument(const Line& line);

    std::string name;
    /// The recorded instrument that plays; without one, the partials do.
    std::string recorded;
    int seat = 0;
    /// The seconds from one string of a chord to the next.
    double strum = 0;
    Bend bend;

    /// Seconds.
    double attack = 0;
    double release = 0;
    /// How far the ears are apart, in hundredths of a semitone: it makes a sound wide.
    double spread = 0;
    std::vector<Partial> partials;
};

/// What one string, key or drum does in a step.
struct Note {
    /// The key of a piano, where 69 is A4.
    double key;
    /// In steps.
    double start;
    double length;
    /// 1 for a strong note, -1 for a soft one.
    int accent;
    /// How many semitones higher the note begins that slides here from the one before.
    double slide;
    /// Which string of a chord it is, and of how many.
    int string;
    int strings;
};

Instrument::Instrument(const Line& line) {
    Words words(line);
    words.next("instrument");
    name = words.next("a name");
    const std::vector<double> fall = words.numbers("fall", 2, {0, 1});
    bend = {fall[0], fall[1], 0};
    if (const auto plays = words.setting("plays")) {
        recorded = *plays;
        strum = words.number("strum", 0);
        bend.vibrato = words.number("vibrato", 0);
        words.end();
        if (!line.children.empty())
            throw SourceError(line.children[0].place, "a recorded instrument has no waves");
        return;
    }
    attack = positive(words, "attack", 0.002);
    release = positive(words, "release", 0.05);
    spread = words.number("spread", 0);
    words.end();
    for (const Line& child : line.children) {
        Words partial(child);
        const std::string kind = partial.next("wave or noise");
        if (kind != "wave" && kind != "noise")
            throw SourceError(child.place, fmt::format("expected wave or noise, not \"{}\"", kind));
        const double frequency = toNumber(partial.next("a frequency"), child.place);
        partials.push_back({kind == "wave" ? Partial::Kind::wave : Partial::Kind::noise, frequency,
                            partial.number("level", 1), partial.number("decay", 0)});
        partial.end();
    }
}

/// The key of a note such as "A4" or "F#5".
double keyOf(const std::string& name, const Place& place) {
    static const std::map<char, int> semitones{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto tone = semitones.find(name.empty() ? ' ' : name[0]);
    const bool isSharp = name.size() > 1 && name[1] == '#';
    const bool isFlat = name.size() > 1 && name[1] == 'b';
    const auto octave =
        toNumber(std::string_view(name).substr(std::min<size_t>(name.size(), isSharp || isFlat ? 2 : 1)));
    if (tone == semitones.end() || !octave)
        throw SourceError(place, fmt::format("\"{}\" is no note such as C4 or F#5", name));
    return tone->second + isSharp - isFlat + 12 * (*octave + 1);
}

/// The notes of a step, such as "~C4+E4!".
std::vector<Note> readStep(std::string word, bool isDrums, const Place& place) {
    int accent = 0;
    if (word.ends_with('!') || word.ends_with('?')) {
        accent = word.back() == '!' ? 1 : -1;
        word.pop_back();
    }
    const bool slides = word.starts_with('~');
    std::vector<Note> notes;
    for (const std::string& name : split(word.substr(slides), '+'))
        notes.push_back({isDrums ? drumKey(name, place) : keyOf(name, place), 0, 1, accent, double(slides), 0, 0});
    for (size_t index = 0; index < notes.size(); ++index) {
        notes[index].string = int(index);
        notes[index].strings = int(notes.size());
    }
    return notes;
}

/// The notes of a part, timed in steps.
std::vector<Note> readNotes(Words& words, bool isDrums) {
    constexpr double longestSlide = 3;
    const double repeats = words.number("repeat", 1);
    std::vector<std::string> steps;
    while (const auto word = words.nextIfAny())
        if (*word != "|")
            steps.push_back(*word);

    std::vector<Note> notes;
    size_t sounding = 0;
    for (size_t step = 0; step < steps.size() * repeats; ++step) {
        const std::string& word = steps[step % steps.size()];
        if (word == ".") {
            for (size_t index = notes.size() - sounding; index < notes.size(); ++index)
                ++notes[index].length;
            continue;
        }
        sounding = 0;
        if (word == "-")
            continue;
        const double before = notes.empty() ? 0 : notes.back().key;
        for (Note note : readStep(word, isDrums, words.place())) {
            note.start = double(step);
            if (note.slide != 0)
                note.slide = before == 0 ? -longestSlide : std::clamp(before - note.key, -longestSlide, longestSlide);
            notes.push_back(note);
            ++sounding;
        }
    }
    return notes;
}

/// Loudness over the time of a note: rises, holds, and fades in the end.
double envelope(const Instrument& instrument, double time, double length) {
    const double rise = std::min(1.0, time / instrument.attack);
    const double left = std::clamp(1 - (time - length) / instrument.release, 0.0, 1.0);
    return rise * left * left;
}

/// A sine whose pitch comes down from where it begins. A point that goes round gives it, since a real sine of each
/// sample would take most of the time.
class Wave {
public:
    Wave(double frequency, double detune, const Bend& bend)
        : _step(fullTurn * frequency / sampleRate), _detune(detune), _fall(bend.fall),
          _fallDecay(decayFactor(bend.seconds)) {
        tune();
    }

    double next() {
        const double value = _point.imag();
        _point *= _turn;
        if (_fall != 0) {
            _fall = std::abs(_fall) < 1e-4 ? 0 : _fall * _fallDecay;
            tune();
        }
        return value;
    }

private:
    void tune() { _turn = std::polar(1.0, _step * std::exp2((_fall + _detune) / 12)); }

    double _step;
    double _detune;
    double _fall;
    double _fallDecay;
    std::complex<double> _point = 1;
    std::complex<double> _turn;
};

class NoiseBand {
public:
    explicit NoiseBand(double frequency)
        : _step(2 * std::sin(std::numbers::pi * std::min(frequency / sampleRate, 0.16))) {}

    double next() {
        _low += _step * _band;
        _band += _step * (_chance(_random) - _low - _band);
        return _band;
    }

private:
    double _step;
    double _low = 0;
    double _band = 0;
    std::minstd_rand _random;
    std::uniform_real_distribution<double> _chance{-1, 1};
};

/// A note as an instrument is to play it.
struct Tone {
    double key;
    int strength;
    double seconds;
    Bend bend;

    auto operator<=>(const Tone&) const = default;
};

/// One partial of a note as an ear hears it.
void add(Samples& samples, const Instrument& instrument, const Partial& partial, const Tone& tone, double detune) {
    const auto count = static_cast<size_t>((tone.seconds + instrument.release) * sampleRate);
    samples.resize(std::max(samples.size(), count));
    const double decay = decayFactor(partial.decay);
    double loudness = partial.level;
    const auto play = [&](auto source) {
        for (size_t index = 0; index < count && loudness > 1e-6; ++index) {
            samples[index] +=
                source.next() * loudness * envelope(instrument, static_cast<double>(index) / sampleRate, tone.seconds);
            loudness *= decay;
        }
    };
    if (partial.kind == Partial::Kind::noise)
        play(NoiseBand(partial.frequency));
    else
        play(Wave(440 * std::exp2((tone.key - 69) / 12) * partial.frequency, detune, tone.bend));
}

/// Adds a room: echoes that follow each other at uneven distances, thickened and ever duller.
void addReverb(Samples& samples, double level, double seconds, double wideness) {
    Samples echoes(samples.size() + static_cast<size_t>(seconds * sampleRate));
    samples.resize(echoes.size());
    for (const double distance : {0.0297, 0.0371, 0.0411, 0.0437}) {
        Samples line(static_cast<size_t>(distance * wideness * sampleRate));
        const double left = std::pow(0.001, distance / seconds);
        double dull = 0;
        auto place = line.begin();
        for (size_t index = 0; index < samples.size(); ++index) {
            echoes[index] += *place / 4;
            dull += 0.6 * (*place - dull);
            *place = samples[index] + dull * left;
            if (++place == line.end())
                place = line.begin();
        }
    }
    for (const double distance : {0.005, 0.0017}) {
        Samples line(static_cast<size_t>(distance * wideness * sampleRate));
        auto place = line.begin();
        for (float& echo : echoes) {
            const double delayed = *place;
            *place = echo + 0.7 * delayed;
            echo = delayed - 0.7 * *place;
            if (++place == line.end())
                place = line.begin();
        }
    }
    for (size_t index = 0; index < samples.size(); ++index)
        samples[index] += level * echoes[index];
}

/// Lets what sounds beyond the end of a loop sound at its start, where it is heard when the loop comes round.
void fold(Samples& samples, size_t length) {
    for (size_t index = length; index < samples.size(); ++index)
        samples[index % length] += samples[index];
    samples.resize(length);
}

/// The source that a line "like NAME" names.
std::filesystem::path modelOf(const Line& line) {
    Words words(line);
    words.next("a word");
    std::filesystem::path model = line.place.file;
    model.replace_filename(words.next("a source") + ".synth");
    words.end();
    if (model == line.place.file || !exists(model))
        throw SourceError(line.place, fmt::format("there is no other source {}", model.filename().string()));
    return model;
}

const std::set<std::string> settings{"tempo", "bar", "swing", "loop", "peak", "loudness", "reverb"};

class Synthesiser {
public:
    explicit Synthesiser(const std::filesystem::path& source);

    std::vector<SoundFrame> finish();

private:
    enum class Source { whole, model };
    void read(const std::filesystem::path& source, Source use);
    void addInstrument(const Line& line);
    void set(const Line& line);
    void play(const Line& line);
    Ears sound(const Instrument& instrument, const Tone& tone);
    double secondsTo(double beat) const;
    int strengthAt(double beat, int accent) const;
    void mix(const Ears& sound, double start, std::array<double, 2> levels);
    double levelFor(double peak) const;

    std::vector<Instrument> _instruments;
    std::optional<Orchestra> _orchestra;
    double _beat = 1;
    /// Beats.
    double _bar = 4;
    /// When the second half of a beat comes.
    double _swing = 0.5;
    double _loop = 0;
    double _peak = 0.7;
    /// Decides about the level instead of the peak.
    std::optional<double> _loudness;
    double _reverbLevel = 0;
    double _reverbSeconds = 1.2;
    Ears _ears;
};

Synthesiser::Synthesiser(const std::filesystem::path& source) {
    // Room that isn't used costs nothing, and moving minutes of sound does.
    for (Samples& samples : _ears)
        samples.reserve(static_cast<size_t>(150 * sampleRate));
    read(source, Source::whole);
}

void Synthesiser::read(const std::filesystem::path& source, Source use) {
    for (const Line& line : readLines(source)) {
        const std::string kind = Words(line).next("an instrument");
        if (kind == "instrument")
            addInstrument(line);
        else if (settings.contains(kind))
            set(line);
        else if (kind == "like" && use == Source::whole)
            read(modelOf(line), Source::model);
        else if (use == Source::whole)
            play(line);
    }
}

void Synthesiser::addInstrument(const Line& line) {
    Instrument& instrument = _instruments.emplace_back(line);
    if (instrument.recorded.empty())
        return;
    if (!_orchestra)
        _orchestra.emplace(line.place);
    instrument.seat = _orchestra->seat(instrument.recorded, line.place);
}

void Synthesiser::set(const Line& line) {
    Words words(line);
    const std::string kind = words.next("a setting");
    const std::string number = words.next("a number");
    const double value = kind == "loudness" ? toNumber(number, line.place) : toPositive(number, line.place);
    if (kind == "tempo")
        _beat = 60 / value;
    else if (kind == "bar")
        _bar = value;
    else if (kind == "swing")
        _swing = value;
    else if (kind == "loop")
        _loop = value;
    else if (kind == "peak")
        _peak = value;
    else if (kind == "loudness")
        _loudness = value;
    else
        _reverbLevel = value;
    _reverbSeconds = positive(words, "seconds", _reverbSeconds);
    words.end();
}

void Synthesiser::play(const Line& line) {
    Words words(line);
    const std::string name = words.next("an instrument");
    const auto instrument = std::find_if(_instruments.begin(), _instruments.end(),
                                         [&](const Instrument& candidate) { return candidate.name == name; });
    if (instrument == _instruments.end())
        throw SourceError(line.place, fmt::format("there is no instrument \"{}\"", name));
    const std::string starts = words.setting("at", "0");
    const double step = positive(words, "step", 1);
    const double level = words.number("level", 1);
    const double pan = words.number("pan", 0);
    const std::array<double, 2> levels{level * std::min(1.0, 1 - pan), level * std::min(1.0, 1 + pan)};
    const bool isRecorded = !instrument->recorded.empty();
    const std::vector<Note> notes = readNotes(words, isRecorded && _orchestra->hasDrums(instrument->seat));
    words.end();

    std::map<Tone, Ears> known;
    // What players vary, the same each time.
    std::minstd_rand random(line.place.line);
    std::uniform_real_distribution<double> chance;
    double late = 0, force = 1;
    for (const std::string& text : split(starts, ',')) {
        const double start = toNumber(text, line.place);
        if (start < 0)
            throw SourceError(line.place, "nothing plays before the start");
        for (const Note& note : notes) {
            const double beat = start + note.start * step, time = secondsTo(beat);
            const double seconds = secondsTo(beat + note.length * step) - time;
            Tone tone{note.key, strengthAt(beat, note.accent), std::round(seconds * 1e5) / 1e5, instrument->bend};
            if (note.slide != 0)
                tone.bend = {note.slide, 0.3, tone.bend.vibrato};
            if (isRecorded && note.string == 0) {
                late = 0.007 * chance(random);
                force = 0.97 + 0.06 * chance(random);
            }
            const auto [sounding, isNew] = known.try_emplace(tone);
            if (isNew)
                sounding->second = sound(*instrument, tone);
            const bool isDown = beat == std::floor(beat);
            const int stringsBefore = isDown ? note.string : note.strings - 1 - note.string;
            const double share = isRecorded ? force / std::sqrt(note.strings) : std::exp2(0.6 * note.accent);
            mix(sounding->second, time + late + stringsBefore * instrument->strum,
                {levels[0] * share, levels[1] * share});
        }
    }
}

Ears Synthesiser::sound(const Instrument& instrument, const Tone& tone) {
    if (!instrument.recorded.empty())
        return _orchestra->play(instrument.seat, int(tone.key), tone.strength, tone.seconds, tone.bend);
    Ears ears;
    for (const int ear : {0, 1})
        for (const Partial& partial : instrument.partials)
            add(ears[ear], instrument, partial, tone, (ear == 0 ? -1 : 1) * instrument.spread / 200);
    return ears;
}

double Synthesiser::secondsTo(double beat) const {
    const double whole = std::floor(beat), part = beat - whole;
    const double swung = part < 0.5 ? part * 2 * _swing : 1 - (1 - part) * 2 * (1 - _swing);
    return (whole + swung) * _beat;
}

/// People play some beats of a bar harder than others.
int Synthesiser::strengthAt(double beat, int accent) const {
    const auto isMultipleOf = [&](double length) { return std::abs(std::remainder(beat, length)) < 0.001; };
    const int usual = isMultipleOf(_bar)       ? 102
                      : isMultipleOf(_bar / 2) ? 96
                      : isMultipleOf(1)        ? 90
                      : isMultipleOf(0.5)      ? 82
                                               : 76;
    return usual + 18 * accent;
}

void Synthesiser::mix(const Ears& sound, double start, std::array<double, 2> levels) {
    const auto first = static_cast<size_t>(start * sampleRate);
    for (const int ear : {0, 1}) {
        Samples& samples = _ears[ear];
        samples.resize(std::max(samples.size(), first + sound[ear].size()));
        for (size_t index = 0; index < sound[ear].size(); ++index)
            samples[first + index] += levels[ear] * sound[ear][index];
    }
}

/// What a sound of that peak is multiplied by.
double Synthesiser::levelFor(double peak) const {
    constexpr double highestPeak = 0.9;
    if (peak == 0)
        return 0;
    const double level = _loudness ? std::pow(10, (*_loudness - loudnessOf(_ears)) / 20) : _peak / peak;
    return std::min(level, highestPeak / peak);
}

std::vector<SoundFrame> Synthesiser::finish() {
    const size_t length = std::max(_ears[0].size(), _ears[1].size());
    double loudest = 0;
    for (const int ear : {0, 1}) {
        Samples& samples = _ears[ear];
        samples.resize(length);
        if (_reverbLevel > 0)
            addReverb(samples, _reverbLevel, _reverbSeconds, ear == 0 ? 1 : 1.07);
        if (_loop > 0)
            fold(samples, static_cast<size_t>(_loop * _beat * sampleRate));
        for (const float sample : samples)
            loudest = std::max<double>(loudest, std::abs(sample));
    }

    std::vector<SoundFrame> frames;
    frames.reserve(_ears[0].size());
    const double level = levelFor(loudest);
    for (size_t index = 0; index < _ears[0].size(); ++index)
        frames.push_back({float(_ears[0][index] * level), float(_ears[1][index] * level)});
    if (_loop == 0) {
        const auto isHeard = [](SoundFrame frame) { return std::abs(frame.left) + std::abs(frame.right) > 0.001; };
        frames.erase(std::find_if(frames.rbegin(), frames.rend(), isHeard).base(), frames.end());
    }
    return frames;
}

} // namespace

std::string synthesiserText(const std::filesystem::path& source) {
    std::string text = readFile(source);
    for (const Line& line : readLines(source))
        if (Words(line).next("an instrument") == "like")
            text += readFile(modelOf(line));
    return text;
}

std::vector<SoundFrame> synthesise(const std::filesystem::path& source) {
    return Synthesiser(source).finish();
}

} // namespace packer
