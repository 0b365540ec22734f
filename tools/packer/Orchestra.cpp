/*
 * Plays tones with FluidSynth and returns them as samples. An Orchestra owns one synthesiser, and
 * instrument gives each Recorded a channel of it. Since these share its voices, record has to
 * leave the synthesiser silent before the next tone, and an orchestra's instruments can't play at
 * the same time. Loading and unloading go through one mutex for all orchestras.
 */
#include "packer/Orchestra.h"

#include <fluidsynth.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>

namespace packer {
namespace {

/// All synthesisers share the samples that they have loaded, and FluidSynth doesn't keep their threads apart.
std::mutex& samplesMutex() {
    static std::mutex mutex;
    return mutex;
}

struct Deleter {
    void operator()(fluid_settings_t* settings) const { delete_fluid_settings(settings); }
    void operator()(fluid_synth_t* synth) const { delete_fluid_synth(synth); }
};

} // namespace

const std::filesystem::path Orchestra::standardFont = INSTRUMENTS;

struct Orchestra::Device {
    explicit Device(const std::filesystem::path& fontFile);

    // Declared before the synthesiser, which is therefore destroyed first: it needs its settings
    // to the end.
    std::unique_ptr<fluid_settings_t, Deleter> settings{new_fluid_settings()};
    std::unique_ptr<fluid_synth_t, Deleter> synth;
    // FLUID_FAILED if the font couldn't be loaded, which the constructor of Orchestra checks.
    int font;
    /// Each instrument has a channel.
    int channels = 0;
};

class Orchestra::Recorded : public Instrument {
public:
    Recorded(fluid_synth_t* synth, int channel, bool hasDrums) : _synth(synth), _channel(channel), _hasDrums(hasDrums) {
        fluid_synth_pitch_wheel_sens(synth, channel, bendRange);
    }

    Ears play(const Tone& tone) override;
    bool hasDrums() const override { return _hasDrums; }

private:
    /// In semitones.
    static constexpr int bendRange = 12;

    Ears record(const Tone& tone, double longestRelease);
    void bend(double semitones);
    double levelOf(double key);

    // Belongs to the orchestra's Device, so an instrument must not outlive its orchestra.
    fluid_synth_t* _synth;
    int _channel;
    bool _hasDrums;
    /// What evens the keys out.
    std::map<double, double> _levels;
};

Orchestra::Device::Device(const std::filesystem::path& fontFile) {
    // Without a log function FluidSynth says nothing, so failures show only in what its functions
    // return.
    for (const int level : {FLUID_PANIC, FLUID_ERR, FLUID_WARN, FLUID_INFO})
        fluid_set_log_function(level, nullptr, nullptr);
    // The settings come before the synthesiser, which takes them over when it is made.
    fluid_settings_setnum(settings.get(), "synth.sample-rate", sampleRate);
    fluid_settings_setnum(settings.get(), "synth.gain", 1);
    fluid_settings_setint(settings.get(), "synth.reverb.active", 0);
    fluid_settings_setint(settings.get(), "synth.chorus.active", 0);
    fluid_settings_setint(settings.get(), "synth.midi-channels", 64);
    // A note has several voices.
    fluid_settings_setint(settings.get(), "synth.polyphony", 16);
    // Only the samples of chosen instruments are loaded, so it is instrument that has to wait for
    // them, not this constructor.
    fluid_settings_setint(settings.get(), "synth.dynamic-sample-loading", 1);
    synth.reset(new_fluid_synth(settings.get()));
    font = fluid_synth_sfload(synth.get(), fontFile.c_str(), 0);
}

Orchestra::Orchestra(const Place& place, const std::filesystem::path& font) {
    const std::lock_guard lock(samplesMutex());
    _device = std::make_unique<Device>(font);
    if (_device->font == FLUID_FAILED)
        throw SourceError(place, fmt::format("there are no recorded instruments in {}", font.string()));
}

Orchestra::~Orchestra() {
    // The device goes here rather than with the other members, since by then the lock would be
    // released.
    const std::lock_guard lock(samplesMutex());
    _device.reset();
}

std::unique_ptr<Instrument> Orchestra::instrument(const std::string& name, const Place& place) {
    constexpr int drumBank = 128;
    fluid_synth_t* synth = _device->synth.get();
    fluid_sfont_t* font = fluid_synth_get_sfont_by_id(synth, _device->font);
    fluid_sfont_iteration_start(font);
    std::string names;
    // Takes the first instrument of that name. The names passed over are gathered for the message,
    // which is complete if none fits.
    while (fluid_preset_t* preset = fluid_sfont_iteration_next(font)) {
        if (fluid_preset_get_name(preset) != name) {
            names += fmt::format(" \"{}\"", fluid_preset_get_name(preset));
            continue;
        }
        const int bank = fluid_preset_get_banknum(preset), number = fluid_preset_get_num(preset);
        const int channel = _device->channels++;
        // Taken before the library, whose making loads a font too.
        const std::lock_guard lock(samplesMutex());
        // To load an instrument takes longer than to play a fanfare, so it stays for the next tune.
        static const Device library(standardFont);
        // The library lasts as long as the program, so what is pinned in it stays loaded when this
        // orchestra goes.
        fluid_synth_pin_preset(library.synth.get(), library.font, bank, number);
        // Fails once the 64 channels are used up, as each call takes a new one.
        if (fluid_synth_program_select(synth, channel, _device->font, bank, number) == FLUID_OK)
            return std::make_unique<Recorded>(synth, channel, bank == drumBank);
        throw SourceError(place, fmt::format("\"{}\" is one instrument too many", name));
    }
    throw SourceError(place, fmt::format("there is no recorded instrument \"{}\", but{}", name, names));
}

Ears Orchestra::Recorded::play(const Tone& tone) {
    // Keys that sound together add up in power, so each of four is played at half the level.
    const double level = levelOf(tone.key) / std::sqrt(tone.keys);
    Ears ears = record(tone, 5);
    for (Samples& samples : ears)
        for (float& sample : samples)
            sample *= level;
    return ears;
}

double Orchestra::Recorded::levelOf(double key) {
    const auto [level, isNew] = _levels.try_emplace(key);
    // Measured once for each key, at the usual strength, so that a stronger tone still comes out
    // louder. If its loudest moment is at -20 decibels, the level is 10.
    if (isNew)
        level->second = std::pow(10, -loudestMomentOf(record({key, usualStrength, 1, 1, {}}, 0)) / 20);
    return level->second;
}

Ears Orchestra::Recorded::record(const Tone& tone, double longestRelease) {
    // FluidSynth hears what it is told before each of its blocks.
    constexpr int block = 64;
    const auto key = int(std::lround(tone.key));
    const int held = std::max(1, int(tone.seconds * sampleRate / block));
    // Without a release this equals the held blocks, so the loop ends before the key is let go.
    const int limit = held + int(longestRelease * sampleRate / block);
    Ears ears;
    for (Samples& samples : ears)
        samples.reserve(static_cast<size_t>(limit) * block);
    // Before the note starts, or it would begin with the bend that the last one ended with.
    bend(tone.bend.at(0));
    // A strength of 0 would mean the end of a note in MIDI.
    fluid_synth_noteon(_synth, _channel, key, std::clamp(tone.strength, 1, 127));
    // Ends early when the sound has died away by itself, as that of a drum does.
    for (int index = 0; index < limit && fluid_synth_get_active_voice_count(_synth) > 0; ++index) {
        if (index == held)
            fluid_synth_noteoff(_synth, _channel, key);
        bend(tone.bend.at(index * block / sampleRate));
        for (Samples& samples : ears)
            samples.resize(samples.size() + block);
        const int start = index * block;
        fluid_synth_write_float(_synth, block, ears[0].data(), start, 1, ears[1].data(), start, 1);
    }
    // What still sounds would mix with the next note.
    fluid_synth_all_sounds_off(_synth, _channel);
    std::array<float, block> nothing;
    // Voices end only while FluidSynth renders, so blocks are rendered and thrown away until none
    // is left. The loop above counts the voices of all channels and would take them for its own.
    while (fluid_synth_get_active_voice_count(_synth) > 0)
        fluid_synth_write_float(_synth, block, nothing.data(), 0, 1, nothing.data(), 0, 1);
    return ears;
}

void Orchestra::Recorded::bend(double semitones) {
    constexpr int unbent = 8192;
    // Three semitones of twelve are a quarter of 8192, which gives 10240. A full octave up would
    // be 16384, one more than the wheel can say, hence the limit.
    fluid_synth_pitch_bend(_synth, _channel,
                           std::clamp(unbent + int(std::lround(semitones / bendRange * unbent)), 0, 2 * unbent - 1));
}

} // namespace packer
