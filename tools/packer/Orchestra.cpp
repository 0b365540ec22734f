#include "packer/Orchestra.h"

#include <fluidsynth.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <mutex>
#include <numbers>

namespace packer {
namespace {

/// FluidSynth hears what it is told before each of its blocks.
constexpr size_t block = 64;
constexpr int drumBank = 128;
/// How far FluidSynth bends a note at the most, in semitones.
constexpr int bendRange = 12;

/// Orchestras share the samples that they have loaded, which isn't safe between threads by itself.
std::mutex& samplesMutex() {
    static std::mutex mutex;
    return mutex;
}

struct Deleter {
    void operator()(fluid_settings_t* settings) const { delete_fluid_settings(settings); }
    void operator()(fluid_synth_t* synth) const { delete_fluid_synth(synth); }
};

double bendAt(const Bend& bend, double time) {
    constexpr double settles = 0.25, swingsEach = 0.18;
    const double swing =
        std::clamp((time - settles) / settles, 0.0, 1.0) * std::sin(2 * std::numbers::pi * time / swingsEach);
    return bend.fall * std::pow(0.001, time / bend.seconds) + bend.vibrato * swing;
}

} // namespace

const std::filesystem::path Orchestra::font = INSTRUMENTS;

struct Orchestra::Device {
    std::unique_ptr<fluid_settings_t, Deleter> settings{new_fluid_settings()};
    std::unique_ptr<fluid_synth_t, Deleter> synth;
    int font = FLUID_FAILED;
    /// The bank of each seat's instrument.
    std::vector<int> banks;
};

Orchestra::Orchestra(const Place& place, const std::filesystem::path& font) : _device(std::make_unique<Device>()) {
    const std::lock_guard lock(samplesMutex());
    for (const int level : {FLUID_PANIC, FLUID_ERR, FLUID_WARN, FLUID_INFO})
        fluid_set_log_function(level, nullptr, nullptr);
    fluid_settings_t* settings = _device->settings.get();
    fluid_settings_setnum(settings, "synth.sample-sampleRate", sampleRate);
    fluid_settings_setnum(settings, "synth.gain", 1);
    fluid_settings_setint(settings, "synth.reverb.active", 0);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setint(settings, "synth.midi-channels", 64);
    fluid_settings_setint(settings, "synth.polyphony", 16);
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    _device->synth.reset(new_fluid_synth(settings));
    _device->font = fluid_synth_sfload(_device->synth.get(), font.c_str(), 0);
    if (_device->font == FLUID_FAILED)
        throw SourceError(place, fmt::format("there are no recorded instruments in {}", font.string()));
}

Orchestra::~Orchestra() {
    const std::lock_guard lock(samplesMutex());
    _device.reset();
}

int Orchestra::seat(const std::string& instrument, const Place& place) {
    fluid_synth_t* synth = _device->synth.get();
    fluid_sfont_t* font = fluid_synth_get_sfont_by_id(synth, _device->font);
    fluid_sfont_iteration_start(font);
    while (fluid_preset_t* preset = fluid_sfont_iteration_next(font)) {
        if (fluid_preset_get_name(preset) != instrument)
            continue;
        const int bank = fluid_preset_get_banknum(preset), seat = int(_device->banks.size());
        const std::lock_guard lock(samplesMutex());
        if (fluid_synth_program_select(synth, seat, _device->font, bank, fluid_preset_get_num(preset)) == FLUID_FAILED)
            throw SourceError(place, fmt::format("there is no room for \"{}\"", instrument));
        fluid_synth_pitch_wheel_sens(synth, seat, bendRange);
        _device->banks.push_back(bank);
        return seat;
    }
    throw SourceError(place, fmt::format("there is no recorded instrument \"{}\"", instrument));
}

bool Orchestra::hasDrums(int seat) const {
    return _device->banks[seat] == drumBank;
}

Ears Orchestra::play(int seat, int key, int strength, double seconds, const Bend& bend) {
    const auto [level, isNew] = _levels.try_emplace({seat, key});
    if (isNew) {
        constexpr int usualStrength = 96;
        level->second = std::pow(10, -loudestMomentOf(record(seat, key, usualStrength, 1, {})) / 20);
    }
    Ears ears = record(seat, key, strength, seconds, bend);
    for (Samples& samples : ears)
        for (float& sample : samples)
            sample *= level->second;
    return ears;
}

Ears Orchestra::record(int seat, int key, int strength, double seconds, const Bend& bend) {
    constexpr double longestRelease = 5;
    fluid_synth_t* synth = _device->synth.get();
    Ears ears;
    fluid_synth_noteon(synth, seat, key, strength);
    const auto blocks = static_cast<size_t>(std::max(1.0, seconds * sampleRate / block));
    const size_t limit = blocks + static_cast<size_t>(longestRelease * sampleRate / block);
    for (size_t index = 0; index < limit && fluid_synth_get_active_voice_count(synth) > 0; ++index) {
        if (index == blocks)
            fluid_synth_noteoff(synth, seat, key);
        const double moved = bendAt(bend, double(index * block) / sampleRate) / bendRange;
        fluid_synth_pitch_bend(synth, seat, std::clamp(8192 + int(std::lround(moved * 8192)), 0, 16383));
        for (Samples& samples : ears)
            samples.resize(samples.size() + block);
        fluid_synth_write_float(synth, block, ears[0].data(), int(index * block), 1, ears[1].data(), int(index * block),
                                1);
    }
    fluid_synth_all_sounds_off(synth, seat);
    return ears;
}

int drumKey(const std::string& name, const Place& place) {
    static const std::map<std::string, int> keys{
        {"kick", 36},          {"stick", 37},      {"snare", 38},    {"clap", 39},          {"lowFloorTom", 41},
        {"closedHat", 42},     {"floorTom", 43},   {"pedalHat", 44}, {"lowTom", 45},        {"openHat", 46},
        {"middleTom", 47},     {"highTom", 50},    {"crash", 49},    {"ride", 51},          {"china", 52},
        {"rideBell", 53},      {"tambourine", 54}, {"splash", 55},   {"cowbell", 56},       {"highBongo", 60},
        {"lowBongo", 61},      {"mutedConga", 62}, {"conga", 63},    {"lowConga", 64},      {"highTimbale", 65},
        {"lowTimbale", 66},    {"highAgogo", 67},  {"lowAgogo", 68}, {"cabasa", 69},        {"maracas", 70},
        {"shortGuiro", 73},    {"longGuiro", 74},  {"claves", 75},   {"highWoodblock", 76}, {"lowWoodblock", 77},
        {"mutedTriangle", 80}, {"triangle", 81},   {"shaker", 82},   {"jingleBells", 83},   {"bellTree", 84},
        {"castanets", 85},     {"mutedSurdo", 86}, {"surdo", 87}};
    const auto key = keys.find(name);
    if (key != keys.end())
        return key->second;
    std::string names;
    for (const auto& [known, number] : keys)
        names += " " + known;
    throw SourceError(place, fmt::format("there is no drum \"{}\", but{}", name, names));
}

} // namespace packer
