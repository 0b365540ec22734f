/*
 * Turns the plain words of a line into a flat list of notes, timed in steps from 0. readNotes()
 * gathers the words first and then walks them as often as they repeat, while readStep() splits a
 * chord and looks up its keys, by pitch or by drum. A name that neither lookup knows ends in a
 * SourceError at the line.
 */
#include "packer/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

namespace packer {
namespace {

/// The key of a note such as "A4" or "F#5".
double keyOfNote(const std::string& name, const Place& place) {
    static const std::map<char, int> semitones{{'C', 0}, {'D', 2}, {'E', 4}, {'F', 5}, {'G', 7}, {'A', 9}, {'B', 11}};
    const auto tone = semitones.find(name.empty() ? ' ' : name[0]);
    const bool isSharp = name.size() > 1 && name[1] == '#';
    const bool isFlat = name.size() > 1 && name[1] == 'b';
    // substr() throws when it starts behind the end, so for an empty name the start is held at 0
    // and the error below is reached.
    const auto octave =
        toNumber(std::string_view(name).substr(std::min<size_t>(name.size(), isSharp || isFlat ? 2 : 1)));
    if (tone == semitones.end() || !octave)
        throw SourceError(place, fmt::format("\"{}\" is no note such as C4 or F#5", name));
    // A4 is 9 + 12 * 5 = 69 and F#5 is 5 + 1 + 12 * 6 = 78. The octave belongs to the letter, so
    // Cb4 is 59, just below C4.
    return tone->second + isSharp - isFlat + 12 * (*octave + 1);
}

double keyOfDrum(const std::string& name, const Place& place) {
    static const std::map<std::string, int> keys{
        {"kick", 36},          {"stick", 37},      {"snare", 38},    {"clap", 39},          {"lowFloorTom", 41},
        {"closedHat", 42},     {"floorTom", 43},   {"pedalHat", 44}, {"lowTom", 45},        {"openHat", 46},
        {"middleTom", 47},     {"crash", 49},      {"highTom", 50},  {"ride", 51},          {"china", 52},
        {"rideBell", 53},      {"tambourine", 54}, {"splash", 55},   {"cowbell", 56},       {"highBongo", 60},
        {"lowBongo", 61},      {"mutedConga", 62}, {"conga", 63},    {"lowConga", 64},      {"highTimbale", 65},
        {"lowTimbale", 66},    {"highAgogo", 67},  {"lowAgogo", 68}, {"cabasa", 69},        {"maracas", 70},
        {"shortGuiro", 73},    {"longGuiro", 74},  {"claves", 75},   {"highWoodblock", 76}, {"lowWoodblock", 77},
        {"mutedTriangle", 80}, {"triangle", 81},   {"shaker", 82},   {"jingleBells", 83},   {"bellTree", 84},
        {"castanets", 85},     {"mutedSurdo", 86}, {"surdo", 87}};
    if (const auto key = keys.find(name); key != keys.end())
        return key->second;
    // The map is sorted, so the names are listed by alphabet. Each brings its own blank, which is
    // why the message has none after "but".
    std::string names;
    for (const auto& [known, key] : keys)
        names += " " + known;
    throw SourceError(place, fmt::format("there is no drum \"{}\", but{}", name, names));
}

/// The notes of a step, such as "C4+E4!".
std::vector<Note> readStep(std::string word, bool areDrums, const Place& place) {
    int accent = 0;
    // One mark at the end holds for the whole chord.
    if (word.ends_with('!') || word.ends_with('?')) {
        accent = word.back() == '!' ? 1 : -1;
        word.pop_back();
    }
    std::vector<Note> notes;
    // An empty word still gives one empty name, which is refused, so a lone "~" or "!" doesn't
    // pass for a rest.
    const std::vector<std::string> names = split(word, '+');
    for (const std::string& name : names)
        notes.push_back({name, areDrums ? keyOfDrum(name, place) : keyOfNote(name, place), 0, 1, accent, 0,
                         int(notes.size()), int(names.size())});
    return notes;
}

/// How much higher a note begins that slides there from the last one, if there is one.
double slideTo(double key, const std::vector<Note>& before) {
    // In semitones. From C4 up to G4 would be -7 and is cut to -3; with no note before, it is -3
    // as well.
    constexpr double longest = 3;
    return before.empty() ? -longest : std::clamp(before.back().key - key, -longest, longest);
}

} // namespace

std::vector<Note> readNotes(Words& words, bool areDrums) {
    const double repeats = words.number("repeat", 1);
    std::vector<std::string> steps;
    while (const auto word = words.nextIfAny())
        if (*word != "|")
            steps.push_back(*word);

    std::vector<Note> notes;
    size_t sounding = 0;
    // The repeats needn't be whole: 4 steps with repeat=1.5 make 6, the last two being the first
    // two again. Without steps the loop doesn't run, and nothing is divided by zero.
    for (size_t step = 0; step < steps.size() * repeats; ++step) {
        const std::string& word = steps[step % steps.size()];
        // The notes of the latest chord are the last ones in the list, and all of them grow by a
        // step. After a rest there are none, so the dot prolongs the silence.
        if (word == ".") {
            for (size_t index = notes.size() - sounding; index < notes.size(); ++index)
                ++notes[index].length;
            continue;
        }
        const bool slides = word.starts_with('~');
        std::vector<Note> chord;
        if (word != "-")
            chord = readStep(word.substr(slides), areDrums, words.place());
        // The chord isn't in the list yet, so all its keys slide from the last key of the chord
        // before, even across a rest.
        for (Note& note : chord) {
            note.start = double(step);
            note.slide = slides ? slideTo(note.key, notes) : 0;
        }
        notes.insert(notes.end(), chord.begin(), chord.end());
        sounding = chord.size();
    }
    return notes;
}

} // namespace packer
