#include "packer/Synthesiser.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <complex>
#include <map>
#include <numbers>
#include <random>

namespace packer {
namespace {

using platform::Sound;
using platform::SoundFrame;

constexpr double rate = Sound::rate;
constexpr double fullTurn = 2 * std::numbers::pi;

/// One ear's part of a sound.
using Samples = std::vector<float>;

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
    return seconds > 0 ? std::pow(0.001, 1 / (seconds * rate)) : 1;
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
    /// Seconds.
    double attack;
    double release;
    /// How far the ears are apart, in hundredths of a semitone: it makes a sound wide.
    double spread;
    /// How many semitones higher the note begins, and the seconds in which it comes down.
    std::vector<double> fall;
    std::vector<Partial> partials;
};

struct Note {
    double frequency;
    double start;
    double length;
};

Instrument::Instrument(const Line& line) {
    Words words(line);
    words.next("instrument");
    name = words.next("a name");
    attack = positive(words, "attack", 0.002);
    release = positive(words, "release", 0.05);
    spread = words.number("spread", 0);
    fall = words.numbers("fall", 2, {0, 1});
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

/// The frequency of a note such as "A4" or "F#5".
double frequencyOf(const std::string& name, const Place& place) {
    static const std::map<char, int> semitones{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto tone = semitones.find(name.empty() ? ' ' : name[0]);
    const bool isSharp = name.size() > 1 && name[1] == '#';
    const bool isFlat = name.size() > 1 && name[1] == 'b';
    const auto octave =
        toNumber(std::string_view(name).substr(std::min<size_t>(name.size(), isSharp || isFlat ? 2 : 1)));
    if (tone == semitones.end() || !octave)
        throw SourceError(place, fmt::format("\"{}\" is no note such as C4 or F#5", name));
    const double fromA4 = tone->second + isSharp - isFlat - 9 + 12 * (*octave - 4);
    return 440 * std::exp2(fromA4 / 12);
}

/// The notes of a part, timed in steps.
std::vector<Note> readNotes(Words& words) {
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
        const auto names = word == "-" ? std::vector<std::string>() : split(word, '+');
        for (const std::string& name : names)
            notes.push_back({frequencyOf(name, words.place()), double(step), 1});
        sounding = names.size();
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
    Wave(double frequency, double detune, const std::vector<double>& fall)
        : _step(fullTurn * frequency / rate), _detune(detune), _fall(fall[0]), _fallDecay(decayFactor(fall[1])) {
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
    explicit NoiseBand(double frequency) : _step(2 * std::sin(std::numbers::pi * std::min(frequency / rate, 0.16))) {}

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

/// One partial of a note as an ear hears it.
void add(Samples& samples, const Instrument& instrument, const Partial& partial, const Note& note, double detune) {
    const auto count = static_cast<size_t>((note.length + instrument.release) * rate);
    samples.resize(std::max(samples.size(), count));
    const double decay = decayFactor(partial.decay);
    double loudness = partial.level;
    const auto play = [&](auto source) {
        for (size_t index = 0; index < count && loudness > 1e-6; ++index) {
            samples[index] +=
                source.next() * loudness * envelope(instrument, static_cast<double>(index) / rate, note.length);
            loudness *= decay;
        }
    };
    if (partial.kind == Partial::Kind::noise)
        play(NoiseBand(partial.frequency));
    else
        play(Wave(note.frequency * partial.frequency, detune, instrument.fall));
}

/// The notes of an instrument. Music repeats them over and over, and each is made but once.
class Notes {
public:
    explicit Notes(const Instrument& instrument) : _instrument(instrument) {}

    /// What each ear hears of a note.
    const std::array<Samples, 2>& sound(const Note& note) {
        const auto [known, isNew] = _sounds.try_emplace({note.frequency, note.length});
        for (const int ear : {0, 1})
            for (const Partial& partial : _instrument.partials)
                if (isNew)
                    add(known->second[ear], _instrument, partial, note, (ear == 0 ? -1 : 1) * _instrument.spread / 200);
        return known->second;
    }

private:
    const Instrument& _instrument;
    std::map<std::pair<double, double>, std::array<Samples, 2>> _sounds;
};

/// Adds a room: echoes that follow each other at uneven distances, thickened and ever duller.
void addReverb(Samples& samples, double level, double seconds, double wideness) {
    Samples echoes(samples.size() + static_cast<size_t>(seconds * rate));
    samples.resize(echoes.size());
    for (const double distance : {0.0297, 0.0371, 0.0411, 0.0437}) {
        Samples line(static_cast<size_t>(distance * wideness * rate));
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
        Samples line(static_cast<size_t>(distance * wideness * rate));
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

/// Two poles and two zeros.
struct Filter {
    std::array<double, 3> fromInput;
    std::array<double, 2> fromOutput;

    void apply(Samples& samples) const {
        std::array<double, 2> held{};
        for (float& sample : samples) {
            const double output = fromInput[0] * sample + held[0];
            held[0] = fromInput[1] * sample - fromOutput[0] * output + held[1];
            held[1] = fromInput[2] * sample - fromOutput[1] * output;
            sample = output;
        }
    }
};

/// The ear hardly hears what is very low, and what is high more than the rest. The filters are those that broadcasters
/// measure with, from their corner frequencies and widths.
std::array<Filter, 2> earFilters() {
    const auto tangent = [](double frequency) { return std::tan(std::numbers::pi * frequency / rate); };
    const double high = tangent(1681.97), highWidth = high / 0.7072, gain = 1.5849, middleGain = 1.2587;
    const double highScale = 1 + highWidth + high * high;
    const double low = tangent(38.135), lowWidth = low / 0.5003, lowScale = 1 + lowWidth + low * low;
    return {Filter{{(gain + middleGain * highWidth + high * high) / highScale, 2 * (high * high - gain) / highScale,
                    (gain - middleGain * highWidth + high * high) / highScale},
                   {2 * (high * high - 1) / highScale, (1 - highWidth + high * high) / highScale}},
            Filter{{1, -2, 1}, {2 * (low * low - 1) / lowScale, (1 - lowWidth + low * low) / lowScale}}};
}

/// How loud a sound is to the ear, in decibels below the loudest that there can be. Its quiet parts don't count.
double loudnessOf(const std::array<Samples, 2>& ears) {
    constexpr auto step = static_cast<size_t>(0.1 * rate);
    constexpr size_t stepsOfBlock = 4;
    std::vector<double> powers(ears[0].size() / step + stepsOfBlock);
    for (Samples samples : ears) {
        for (const Filter& filter : earFilters())
            filter.apply(samples);
        for (size_t index = 0; index < samples.size(); ++index)
            for (size_t block = 0; block < stepsOfBlock; ++block)
                powers[index / step + block] += samples[index] * samples[index] / (step * stepsOfBlock);
    }
    const auto meanAbove = [&](double least) {
        double sum = 0;
        int count = 0;
        for (const double power : powers)
            if (power > least) {
                sum += power;
                ++count;
            }
        return count > 0 ? sum / count : 0;
    };
    return 10 * std::log10(meanAbove(meanAbove(1e-7) / 10)) - 0.691;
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

class Synthesiser {
public:
    explicit Synthesiser(const std::filesystem::path& source);

    std::vector<SoundFrame> finish();

private:
    enum class Source { whole, model };
    void read(const std::filesystem::path& source, Source use);
    void set(const Line& line);
    void play(const Line& line);
    void mix(const std::array<Samples, 2>& sound, double start, std::array<double, 2> levels);
    double levelFor(double peak) const;

    std::vector<Instrument> _instruments;
    double _beat = 1;
    double _loop = 0;
    double _peak = 0.7;
    /// Decides about the level instead of the peak.
    std::optional<double> _loudness;
    double _reverbLevel = 0;
    double _reverbSeconds = 1.2;
    std::array<Samples, 2> _ears;
};

Synthesiser::Synthesiser(const std::filesystem::path& source) {
    // Room that isn't used costs nothing, and moving minutes of sound does.
    for (Samples& samples : _ears)
        samples.reserve(static_cast<size_t>(150 * rate));
    read(source, Source::whole);
}

void Synthesiser::read(const std::filesystem::path& source, Source use) {
    for (const Line& line : readLines(source)) {
        const std::string kind = Words(line).next("an instrument");
        if (kind == "instrument")
            _instruments.emplace_back(line);
        else if (kind == "tempo" || kind == "loop" || kind == "peak" || kind == "loudness" || kind == "reverb")
            set(line);
        else if (kind == "like" && use == Source::whole)
            read(modelOf(line), Source::model);
        else if (use == Source::whole)
            play(line);
    }
}

void Synthesiser::set(const Line& line) {
    Words words(line);
    const std::string kind = words.next("a setting");
    const std::string number = words.next("a number");
    const double value = kind == "loudness" ? toNumber(number, line.place) : toPositive(number, line.place);
    if (kind == "tempo")
        _beat = 60 / value;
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
    const double step = positive(words, "step", 1) * _beat;
    const double level = words.number("level", 1);
    const double pan = words.number("pan", 0);
    const std::array<double, 2> levels{level * std::min(1.0, 1 - pan), level * std::min(1.0, 1 + pan)};
    std::vector<Note> notes = readNotes(words);
    words.end();

    Notes known(*instrument);
    for (const std::string& text : split(starts, ',')) {
        const double start = toNumber(text, line.place) * _beat;
        if (start < 0)
            throw SourceError(line.place, "nothing plays before the start");
        for (const Note& note : notes)
            mix(known.sound({note.frequency, 0, note.length * step}), start + note.start * step, levels);
    }
}

void Synthesiser::mix(const std::array<Samples, 2>& sound, double start, std::array<double, 2> levels) {
    const auto first = static_cast<size_t>(start * rate);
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
            fold(samples, static_cast<size_t>(_loop * _beat * rate));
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
