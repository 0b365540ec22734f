/*
 * Measures the sounds in the packed content and holds them to limits on loudness, length and
 * brightness. packedSounds() lists the entries without reading their audio, impressionOf() decodes
 * one and measures it, and faultsOf() compares the result with the rule that its name selects.
 * Four threads share the list, and a sound that breaks a limit fails the test with a text naming
 * each figure that is out of range.
 */
#include "packer/Loudness.h"
#include "packer/Source.h"
#include "platform/files/Files.h"
#include "platform/sound/Sound.h"
#include "sorbel/assets/ZipFile.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <atomic>
#include <fstream>
#include <mutex>
#include <set>
#include <thread>

using namespace platform;
using packer::Impression;

namespace {

/// What sounds of a name have to be like. What is heard more often is softer and shorter. See Impression for the units.
struct Rule {
    /// How the names begin.
    std::string_view names;
    // The middle of what is allowed: music may differ by 0.3 either way, effects by 1. Big_Win at
    // -13.5 may thus lie from -14.5 to -12.5.
    double loudness;
    double shortest;
    double longest;
};

// In seconds like the other lengths, and in effect no upper limit for a loop.
constexpr double forever = 1000;
constexpr Rule music[]{
    {"Music_machine_loop", -18, 110, forever}, {"Music_lobby_loop", -18, 110, forever},
    {"Music_freespinloop", -18, 45, forever},  {"Music_freespins_loop", -18, 45, forever},
    {"ATW_picker_loop", -18, 45, forever},     {"Raining_money_loop", -18, 45, forever},
    {"Gamble_loop", -18, 45, forever},
};
constexpr Rule effects[]{
    // With every spin.
    {"reel_whirr", -29, 0, 1},
    {"reel_start", -23, 0, 0.55},
    {"reel_stop", -21, 0, 0.55},
    {"line_show", -24, 0, 0.55},
    {"ui_click", -25, 0, 0.55},
    // What is won.
    {"Small_Win", -18, 0.5, 2},
    {"Medium_Win", -16.5, 3, 4.5},
    {"Great_Win", -15, 4, 6},
    {"Big_Win", -13.5, 5.5, 7.5},
    {"Huge_Win", -12.5, 7.5, 10},
    {"Free_Spins", -15, 2.5, 5},
};

const Rule* ruleOf(std::string_view name, std::span<const Rule> rules) {
    // The first rule whose beginning fits wins, so a longer beginning has to stand before a
    // shorter one that it contains. The result points into the given rules and is null when none
    // fits.
    const auto rule = std::ranges::find_if(rules, [&](const Rule& each) { return name.starts_with(each.names); });
    return rule != rules.end() ? &*rule : nullptr;
}

struct PackedSound {
    files::Path pack;
    sorbel::ZipEntry entry;

    // Drops folder and extension, as the rules look at how the bare name begins:
    // "sounds/Big_Win_2.sound" becomes "Big_Win_2".
    std::string name() const { return files::Path(entry.name).stem().string(); }
};

/// Those of the release: what former ones had lies beside them.
std::vector<PackedSound> packedSounds() {
    const std::string release = files::read(PACKED_CONTENT "/downloads/release.json");
    std::vector<PackedSound> sounds;
    for (const files::Path folder : {PACKED_CONTENT "/application/assets", PACKED_CONTENT "/downloads/packs"})
        for (const files::Path& pack : files::list(folder)) {
            const std::string name = pack.filename();
            // A downloaded pack counts only if its file name occurs somewhere in the text of
            // release.json. Packs in the application's assets are taken without that check.
            const bool isFormer = folder.filename() == "packs" && release.find(name) == std::string::npos;
            if (pack.extension() != ".pak" || isFormer)
                continue;
            std::ifstream archive(pack, std::ios::binary);
            for (const sorbel::ZipEntry& entry : sorbel::listZip(archive))
                if (entry.name.ends_with(".sound"))
                    sounds.push_back({pack, entry});
        }
    return sounds;
}

Impression impressionOf(const PackedSound& packed) {
    // Opens the archive anew for each sound, so threads that measure sounds of the same pack do
    // not share a stream position.
    std::ifstream archive(packed.pack, std::ios::binary);
    const std::string file = sorbel::readZip(archive, packed.entry);
    const SoundGenerator read = Sound::read(Sound::decode(std::as_bytes(std::span(file))));
    packer::Ears ears;
    std::vector<SoundFrame> block(4096);
    // A block that is not filled marks the end: 10000 frames come as 4096, 4096 and 1808. If the
    // length is a multiple of 4096, one more read returns nothing and ends the loop.
    for (size_t count = block.size(); count == block.size();) {
        count = read(block);
        for (const SoundFrame frame : std::span(block).first(count)) {
            ears[0].push_back(frame.left);
            ears[1].push_back(frame.right);
        }
    }
    return packer::impressionOf(ears);
}

/// What is wrong with a sound, and empty when nothing is.
std::string faultsOf(const std::string& name, const Impression& heard) {
    std::string faults;
    // Both limits are themselves allowed. Findings are appended, so one run tells everything about
    // a sound, such as " the loudness is -14.62, not -14.5 to -12.5;".
    const auto hold = [&](std::string_view what, double value, double least, double most) {
        if (value < least || value > most)
            faults += fmt::format(" {} is {:.2f}, not {} to {};", what, value, least, most);
    };
    hold("the peak", heard.peak, -60, -0.7);
    hold("what a phone adds", heard.onPhone, -1.5, 3);
    hold("what one speaker adds", heard.onOneSpeaker, -0.7, 0.1);
    // Music is looked up first, and its rules add checks that effects do not have, such as the
    // seam and the evenness of the parts. A name without any rule still gets the wide limits at
    // the end.
    if (const Rule* rule = ruleOf(name, music)) {
        hold("the loudness", heard.loudness, rule->loudness - 0.3, rule->loudness + 0.3);
        hold("the length", heard.seconds, rule->shortest, rule->longest);
        hold("what is above 5 kHz", heard.high, -26, -11);
        hold("the softest part", heard.quietest, -4.2, 0);
        hold("the loudest part", heard.loudest, 0, 2.2);
        hold("the seam", heard.seam, 0, 1);
        // The sign is turned to speak of a loss. Together with the check above, this narrows
        // onOneSpeaker for music to -0.7 to -0.15, so music that loses nothing on one speaker
        // fails too.
        hold("what one speaker loses of its sides", -heard.onOneSpeaker, 0.15, 0.7);
    } else if (const Rule* effect = ruleOf(name, effects)) {
        hold("the loudness", heard.loudness, effect->loudness - 1, effect->loudness + 1);
        hold("the length", heard.seconds, effect->shortest, effect->longest);
        hold("what is above 5 kHz", heard.high, -60, -7);
    } else {
        hold("the loudness", heard.loudness, -27, -13);
        hold("the length", heard.seconds, 0, 9);
    }
    return faults;
}

} // namespace

/// Nobody hears by ear whether a new sound fits in with the others, so all of them are measured.
TEST(SoundFiguresTest, EachSoundIsAsLoudLongAndBrightAsItsPlaceAsksFor) {
    const std::vector<PackedSound> sounds = packedSounds();
    // Without this, content that is absent or was not found would give an empty list, and the test
    // would pass without measuring anything.
    ASSERT_GT(sounds.size(), 100U);
    std::atomic<size_t> next = 0;
    std::mutex mutex;
    const auto work = [&] {
        // The atomic counter hands each index to one worker only, and a worker stops at the first
        // index past the end.
        for (size_t index; (index = next++) < sounds.size();) {
            const std::string name = sounds[index].name();
            const std::string faults = faultsOf(name, impressionOf(sounds[index]));
            // Taken only after the measuring, so that the slow part runs in parallel and just the
            // reports take turns.
            const std::lock_guard lock(mutex);
            EXPECT_EQ(faults, "") << name << " of " << sounds[index].pack.filename();
        }
    };
    // A minute of music takes 60 MB here.
    std::vector<std::jthread> workers;
    // Each worker holds one decoded sound at a time, so their number bounds the memory: four loops
    // of 110 seconds take about 440 MB by the figure above. The workers are declared last and so
    // are joined first, before the list, the counter and the mutex they use are gone.
    for (int count = 0; count < 4; ++count)
        workers.emplace_back(work);
}
