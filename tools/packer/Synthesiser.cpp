/*
 * Turns a .synth source into stereo sound frames. The Synthesiser goes through the lines in order:
 * instruments become players, settings are remembered, and lines of notes are mixed at once into
 * two growing tracks, one for each ear. A line of notes is thus played with the instruments and
 * settings that stand above it, while loop, reverb, peak and loudness are looked up only in
 * finish(), where the last value counts. A source can draw on others, one level deep.
 */
#include "packer/Synthesiser.h"

#include "packer/Mixdown.h"
#include "packer/Orchestra.h"
#include "packer/Score.h"
#include "packer/Waves.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <random>

namespace packer {
namespace {

using platform::SoundFrame;

/// Who plays the parts of that name.
struct Player {
    std::string name;
    std::unique_ptr<Instrument> instrument;
    /// The seconds from one string of a chord to the next.
    double strum;
    /// The seconds in which a recorded note is damped; 0 lets it ring.
    double damping;
    // From "fall" and "vibrato"; a note that slides brings its own bend and keeps only the
    // vibrato.
    Bend bend;

    Ears play(const Tone& tone) const {
        Ears sound = instrument->play(tone);
        if (damping > 0)
            damp(sound, tone.seconds, damping);
        return sound;
    }
    /// How long after the first string a note of a chord sounds. A hand goes down on the beat, and up between two.
    double delayOf(const Note& note, double beat) const {
        // For three keys and a strum of 0.02, the delays are 0, 0.02 and 0.04 on the beat, and
        // 0.04, 0.02 and 0 between beats.
        return strum * (beat == std::floor(beat) ? note.place : note.keys - 1 - note.place);
    }
};

/// What a source can set, and what holds where none does.
const std::map<std::string, double> usualSettings{
    {"tempo", 0}, {"bar", 4},    {"swing", 0.5}, {"transpose", 0},
    {"loop", 0},  {"peak", 0.7}, {"reverb", 0},  {"loudness", 0},
};

/// Whether such a line names another source.
bool namesSource(const std::string& kind) {
    // "like" takes over the instruments and settings of a source, "play" its notes as well.
    return kind == "like" || kind == "play";
}

std::filesystem::path sourceOf(const Line& line) {
    Words words(line);
    words.next("a word");
    std::filesystem::path source = line.place.file;
    // The other source lies in the same directory.
    source.replace_filename(words.next("a source") + ".synth");
    words.end();
    // A source that named itself would be read again and again.
    if (source == line.place.file || !exists(source))
        throw SourceError(line.place, fmt::format("there is no other source {}", source.filename().string()));
    return source;
}

class Synthesiser {
public:
    explicit Synthesiser(const std::filesystem::path& source);

    std::vector<SoundFrame> finish();

private:
    // Only a whole source follows the sources it names. A played one takes such a line for notes,
    // and allButNotes skips it.
    enum class Part { whole, played, allButNotes };
    void read(const std::filesystem::path& source, Part part);
    void addPlayer(const Line& line);
    Player* player(const std::string& name);
    void set(const Line& line);
    void play(const Line& line);
    Tone toneOf(const Note& note, const Player& player, double beat, double step) const;
    void mix(const Ears& sound, double start, std::array<double, 2> levels);

    bool hasTempo() const { return _settings.at("tempo") > 0; }
    double secondsTo(double beat) const;
    int strengthAt(double beat) const;

    std::optional<Orchestra> _orchestra;
    std::vector<Player> _players;
    // set() is reached only for names in usualSettings, so at() finds each of them.
    std::map<std::string, double> _settings = usualSettings;
    /// The seconds until the room is silent.
    double _echo = 1.2;
    // Left at 0, right at 1.
    Ears _ears;
};

Synthesiser::Synthesiser(const std::filesystem::path& source) {
    // Room that isn't used costs nothing, and moving minutes of sound does.
    for (Samples& samples : _ears)
        samples.reserve(static_cast<size_t>(150 * sampleRate));
    read(source, Part::whole);
}

void Synthesiser::read(const std::filesystem::path& source, Part part) {
    for (const Line& line : readLines(source)) {
        const std::string kind = Words(line).next("an instrument");
        if (kind == "instrument")
            addPlayer(line);
        else if (usualSettings.contains(kind))
            set(line);
        else if (part == Part::allButNotes)
            continue;
        else if (namesSource(kind) && part == Part::whole)
            read(sourceOf(line), kind == "play" ? Part::played : Part::allButNotes);
        else
            play(line);
    }
}

void Synthesiser::addPlayer(const Line& line) {
    Words words(line);
    words.next("instrument");
    const std::string name = words.next("a name");
    // The first instrument of a name wins, so one that stands above a "like" line replaces the one
    // from there. For settings it is the other way round: the last one wins.
    if (player(name))
        return;
    const std::vector<double> fall = words.numbers("fall", 2, {0, 1});
    Player player{name, nullptr, words.number("strum", 0), 0, {fall[0], fall[1], words.number("vibrato", 0)}};
    if (const auto recorded = words.setting("plays")) {
        // Made for the first recorded instrument, so a source with waves alone does without it.
        if (!_orchestra)
            _orchestra.emplace(line.place);
        if (!line.children.empty())
            throw SourceError(line.children[0].place, "a recorded instrument has no waves");
        player.instrument = _orchestra->instrument(*recorded, line.place);
        player.damping = words.number("release", 0);
    } else {
        player.instrument = std::make_unique<Waves>(words, line.children);
    }
    words.end();
    _players.push_back(std::move(player));
}

Player* Synthesiser::player(const std::string& name) {
    const auto player = std::ranges::find(_players, name, &Player::name);
    return player != _players.end() ? &*player : nullptr;
}

void Synthesiser::set(const Line& line) {
    Words words(line);
    const std::string name = words.next("a setting"), number = words.next("a number");
    const bool canBeNegative = name == "loudness" || name == "transpose";
    // Most settings must be above 0. The 0 that means no tempo, no loop or no reverb is thus only
    // a default: once set, even by another source, it can't be switched off again.
    _settings[name] = canBeNegative ? toNumber(number, line.place) : toPositive(number, line.place);
    if (name == "reverb")
        _echo = words.positive("seconds", _echo);
    words.end();
}

void Synthesiser::play(const Line& line) {
    Words words(line);
    const std::string name = words.next("an instrument");
    const Player* player = this->player(name);
    if (!player)
        throw SourceError(line.place, fmt::format("there is no instrument \"{}\"", name));
    const std::string starts = words.setting("at", "0");
    const double step = words.positive("step", 1);
    const double level = words.number("level", 1);
    const double pan = words.number("pan", 0);
    // Panning only takes from the far ear: with pan=0.5 the left one gets half the level and the
    // right one all of it.
    const std::array<double, 2> levels{level * std::min(1.0, 1 - pan), level * std::min(1.0, 1 + pan)};
    // Takes all plain words that are left, so the name has to be taken before. Settings can stand
    // anywhere in the line.
    const std::vector<Note> notes = readNotes(words, player->instrument->hasDrums());
    words.end();

    // Music repeats its notes over and over, and each is made but once.
    std::map<Tone, Ears> sounds;
    // People are a little late, and the same each time.
    std::minstd_rand random(line.place.line);
    std::uniform_real_distribution<double> lateness(0, hasTempo() ? 0.007 : 0);
    double late = 0;
    // The whole run of notes is played once from each of these beats.
    for (const std::string& text : split(starts, ',')) {
        const double start = toNumber(text, line.place);
        if (start < 0)
            throw SourceError(line.place, "nothing plays before the start");
        for (const Note& note : notes) {
            const double beat = start + note.start * step;
            const Tone tone = toneOf(note, *player, beat, step);
            // The tone includes the strength, so a key that falls on a strong and on a weak beat
            // is made twice.
            const auto [sound, isNew] = sounds.try_emplace(tone);
            if (isNew)
                sound->second = player->play(tone);
            if (sound->second[0].empty())
                throw SourceError(line.place, fmt::format("\"{}\" can't play {}", name, note.name));
            // Drawn once for a chord, so that its notes stay together and only the strum spreads
            // them.
            if (note.place == 0)
                late = lateness(random);
            mix(sound->second, secondsTo(beat) + late + player->delayOf(note, beat), levels);
        }
    }
}

Tone Synthesiser::toneOf(const Note& note, const Player& player, double beat, double step) const {
    constexpr int accent = 18;
    constexpr double slideSeconds = 0.3;
    // The key of a drum says which drum it is, not how high it sounds.
    const double transposed = player.instrument->hasDrums() ? 0 : _settings.at("transpose");
    // Measured between two beats, since with swing a length depends on where the note begins: with
    // swing 0.6, half a beat lasts 0.6 of a beat on it and 0.4 after it.
    const double seconds = secondsTo(beat + note.length * step) - secondsTo(beat);
    return {.key = note.key + transposed,
            .strength = strengthAt(beat) + accent * note.accent,
            // The same notes differ by less than that.
            .seconds = std::round(seconds * 1e5) / 1e5,
            .keys = note.keys,
            .bend = note.slide == 0 ? player.bend : Bend{note.slide, slideSeconds, player.bend.vibrato}};
}

void Synthesiser::mix(const Ears& sound, double start, std::array<double, 2> levels) {
    // The start must not be negative, as it becomes an index.
    const auto first = static_cast<size_t>(start * sampleRate);
    for (const int ear : {0, 1}) {
        Samples& samples = _ears[ear];
        // Only ever grows; the new samples are 0, so sounds can be added in any order.
        samples.resize(std::max(samples.size(), first + sound[ear].size()));
        for (size_t index = 0; index < sound[ear].size(); ++index)
            samples[first + index] += levels[ear] * sound[ear][index];
    }
}

double Synthesiser::secondsTo(double beat) const {
    const double whole = std::floor(beat), part = beat - whole, swing = _settings.at("swing");
    // Swing is the share of a beat that its first half takes, and 0.5 changes nothing. With 0.6
    // and a tempo of 120, beat 2.5 becomes 2.6 and lies at 1.3 seconds. Without a tempo, a beat is
    // a second.
    const double swung = part < 0.5 ? part * 2 * swing : 1 - (1 - part) * 2 * (1 - swing);
    return (whole + swung) * (hasTempo() ? 60 / _settings.at("tempo") : 1);
}

/// In a bar, people play some beats harder than others.
int Synthesiser::strengthAt(double beat) const {
    if (!hasTempo())
        return usualStrength;
    const double bar = _settings.at("bar");
    // From the coarsest grid to the finest, since the start of a bar lies on all of them and the
    // first match counts. In a bar of 4, beat 0 gets 102, beat 2 gets 96, beats 1 and 3 get 90,
    // and 0.5 gets 82. remainder() measures to the nearest multiple, so a beat just below one
    // counts as well.
    for (const auto& [distance, strength] : {std::pair(bar, 102), {bar / 2, 96}, {1.0, 90}, {0.5, 82}})
        if (std::abs(std::remainder(beat, distance)) < 0.001)
            return strength;
    return 76;
}

std::vector<SoundFrame> Synthesiser::finish() {
    const double loop = secondsTo(_settings["loop"]);
    // Comes before the folding, so that the loop is folded with its echo.
    if (_settings["reverb"] > 0)
        addRoom(_ears, _settings["reverb"], _echo);
    if (loop > 0) {
        fold(_ears, static_cast<size_t>(loop * sampleRate));
        widen(_ears);
        warm(_ears);
    }
    // The level is set last, since the steps above change it. Any loudness but 0 takes precedence
    // over the peak.
    if (_settings["loudness"] != 0)
        level(_ears, _settings["loudness"]);
    else
        levelPeak(_ears, _settings["peak"]);

    std::vector<SoundFrame> frames;
    frames.reserve(_ears[0].size());
    for (size_t index = 0; index < _ears[0].size(); ++index)
        frames.push_back({_ears[0][index], _ears[1][index]});
    // Cuts the silence at the end, but not from a loop, whose length has to fit its beats. If no
    // frame is heard, all are erased, and synthesise() reports it.
    if (loop == 0) {
        const auto isHeard = [](SoundFrame frame) { return std::abs(frame.left) + std::abs(frame.right) > 0.001; };
        frames.erase(std::find_if(frames.rbegin(), frames.rend(), isHeard).base(), frames.end());
    }
    return frames;
}

} // namespace

std::string synthesiserText(const std::filesystem::path& source) {
    std::string text = readFile(source);
    // Goes one level deep, as read() does, so this is the text of all sources that the sound is
    // made from.
    for (const Line& line : readLines(source))
        if (namesSource(Words(line).next("an instrument")))
            text += readFile(sourceOf(line));
    return text;
}

std::vector<SoundFrame> synthesise(const std::filesystem::path& source) {
    std::vector<SoundFrame> sound = Synthesiser(source).finish();
    if (sound.empty())
        throw SourceError({source}, "nothing of this sound is heard");
    return sound;
}

} // namespace packer
