/*
 * Turns the bytes of a sound file into a Sound, and a Sound into a generator that hands out its
 * frames. Decoding opens the bytes through libsndfile, refuses odd rates and broken Ogg files,
 * then keeps a long Ogg encoded or reads everything and converts it to the output's rate. Reading
 * copies from decoded frames, or opens another decoder on the kept bytes, so that each playing has
 * a place of its own.
 */
#include "platform/sound/Sound.h"

#include "platform/runtime/Error.h"

#include <ogg/ogg.h>
#include <samplerate.h>
#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace platform {
namespace {

/// In seconds. A small file can hold hours of silence.
constexpr std::size_t longestSound = 10 * 60;
/// From that many seconds on a sound is decoded while it plays.
constexpr sf_count_t shortestStream = 2;
// In hertz. The bounds also keep the ratio of a conversion between 44100 / 384000, about 0.115,
// and 44100 / 4000, which is 11.025.
constexpr int slowestRate = 4000;
constexpr int fastestRate = 384000;

/// Lets libsndfile read bytes in memory as a file.
class MemoryFile {
public:
    explicit MemoryFile(std::span<const std::byte> bytes) : _bytes(bytes) {}

    static SF_VIRTUAL_IO operations() {
        return {[](void* file) { return static_cast<sf_count_t>(self(file)._bytes.size()); },
                [](sf_count_t offset, int whence, void* file) { return self(file).seek(offset, whence); },
                [](void* into, sf_count_t count, void* file) { return self(file).read(into, count); }, nullptr,
                [](void* file) { return static_cast<sf_count_t>(self(file)._position); }};
    }

private:
    static MemoryFile& self(void* file) { return *static_cast<MemoryFile*>(file); }

    // The position stays between 0 and the size, which read relies on when it subtracts. In a file
    // of 100 bytes, 8 before the end is 92, and 20 past it becomes 100, where read gives 0 bytes.
    sf_count_t seek(sf_count_t offset, int whence) {
        const std::size_t base = whence == SEEK_SET ? 0 : whence == SEEK_CUR ? _position : _bytes.size();
        const sf_count_t target = static_cast<sf_count_t>(base) + offset;
        _position = std::clamp<sf_count_t>(target, 0, static_cast<sf_count_t>(_bytes.size()));
        return static_cast<sf_count_t>(_position);
    }

    sf_count_t read(void* into, sf_count_t count) {
        const std::size_t taken = std::min<std::size_t>(count, _bytes.size() - _position);
        std::memcpy(into, _bytes.data() + _position, taken);
        _position += taken;
        return static_cast<sf_count_t>(taken);
    }

    std::span<const std::byte> _bytes;
    std::size_t _position = 0;
};

/// A sound file in memory, decoded from the start to the end.
class SoundFile {
public:
    // The library keeps the address of _memory for its callbacks, so a SoundFile must not move
    // once it is open.
    explicit SoundFile(std::span<const std::byte> bytes) : _memory(bytes), _file(nullptr, &sf_close) {
        SF_VIRTUAL_IO operations = MemoryFile::operations();
        _file.reset(sf_open_virtual(&operations, SFM_READ, &_info, &_memory));
        if (!_file)
            throw Error(std::string("Not a sound: ") + sf_strerror(nullptr));
    }

    const SF_INFO& info() const { return _info; }
    bool isOgg() const { return (_info.format & SF_FORMAT_TYPEMASK) == SF_FORMAT_OGG; }

    /// The library is some milliseconds off when it looks for a place near the end. So the last way there is read.
    void goTo(std::size_t frame) {
        // At most one second is decoded and dropped: for frame 100000 the seek goes to 55900 and
        // 44100 frames are skipped, for frame 1000 it goes to 0.
        const std::size_t way = std::min<std::size_t>(frame, Sound::rate);
        sf_seek(_file.get(), static_cast<sf_count_t>(frame - way), SEEK_SET);
        std::vector<SoundFrame> skipped(way);
        read(skipped);
    }

    /// The first two channels of the file, or its only one for both ears. Fewer frames than asked for are the last.
    std::size_t read(std::span<SoundFrame> frames) {
        const auto channels = static_cast<std::size_t>(_info.channels);
        _samples.resize(frames.size() * channels);
        const auto count = static_cast<std::size_t>(
            sf_readf_float(_file.get(), _samples.data(), static_cast<sf_count_t>(frames.size())));
        for (std::size_t index = 0; index < count; ++index) {
            const float* const frame = &_samples[index * channels];
            frames[index] = {frame[0], frame[channels > 1 ? 1 : 0]};
        }
        return count;
    }

private:
    // Declared before _file and so destroyed after it, since the open file reads through it.
    MemoryFile _memory;
    SF_INFO _info{};
    std::unique_ptr<SNDFILE, decltype(&sf_close)> _file;
    std::vector<float> _samples;
};

std::vector<SoundFrame> readAll(SoundFile& file) {
    // Counted at the file's own rate, as conversion comes later: 13,230,000 frames at 22050 Hz.
    const std::size_t mostFrames = longestSound * static_cast<std::size_t>(file.info().samplerate);
    std::vector<SoundFrame> frames;
    // What the file claims needn't be true.
    frames.reserve(std::min(static_cast<std::size_t>(std::max<sf_count_t>(file.info().frames, 0)), mostFrames));
    std::array<SoundFrame, 4096> piece;
    while (const std::size_t count = file.read(piece)) {
        if (frames.size() + count > mostFrames)
            throw Error("The sound is too long");
        frames.insert(frames.end(), piece.begin(), piece.begin() + static_cast<std::ptrdiff_t>(count));
    }
    return frames;
}

/// Whether the sound is better decoded while it plays.
bool isLong(const SoundFile& file) {
    // Sound::read doesn't convert, so only a file at the output's rate may stay encoded. That
    // means more than 88200 and fewer than 26,460,000 frames; a longer one goes through readAll,
    // which throws.
    const SF_INFO& info = file.info();
    return file.isOgg() && info.samplerate == Sound::rate && info.frames > shortestStream * Sound::rate &&
           info.frames < static_cast<sf_count_t>(longestSound * Sound::rate);
}

/// Throws unless every page of an Ogg file is whole, to the last one: each has its checksum.
void checkPages(std::span<const std::byte> file) {
    ogg_sync_state pages;
    ogg_sync_init(&pages);
    const auto size = static_cast<long>(file.size());
    std::memcpy(ogg_sync_buffer(&pages, size), file.data(), file.size());
    ogg_sync_wrote(&pages, size);
    ogg_page page;
    bool isWhole = false;
    long taken = 0;
    // A positive answer is the size of a whole page, 0 means that no further whole page is there,
    // and a negative one that bytes were skipped. A file cut within its last page ends with 0, but
    // the page before carried no end mark, so isWhole is false.
    while ((taken = ogg_sync_pageseek(&pages, &page)) > 0)
        isWhole = ogg_page_eos(&page) != 0;
    ogg_sync_clear(&pages);
    if (taken < 0 || !isWhole)
        throw Error("The sound is damaged");
}

std::vector<SoundFrame> resample(const std::vector<SoundFrame>& frames, double ratio) {
    std::vector<SoundFrame> resampled(static_cast<std::size_t>(std::ceil(static_cast<double>(frames.size()) * ratio)));
    SRC_DATA data{};
    // The converter sees interleaved floats, so a SoundFrame has to stay just two floats, left
    // before right.
    data.data_in = &frames.data()->left;
    data.input_frames = static_cast<long>(frames.size());
    data.data_out = &resampled.data()->left;
    data.output_frames = static_cast<long>(resampled.size());
    data.src_ratio = ratio;
    if (const int error = src_simple(&data, SRC_SINC_FASTEST, 2))
        throw Error(std::string("The sound can't be converted: ") + src_strerror(error));
    // The converter may give fewer frames than there is room for; the rest would be silence at the
    // end.
    resampled.resize(static_cast<std::size_t>(data.output_frames_gen));
    return resampled;
}

} // namespace

std::shared_ptr<const Sound> Sound::decode(std::span<const std::byte> bytes) {
    SoundFile file(bytes);
    const int fileRate = file.info().samplerate;
    if (fileRate < slowestRate || fileRate > fastestRate)
        throw Error("A sound with an impossible rate");
    if (file.isOgg())
        checkPages(bytes);
    if (isLong(file))
        return std::make_shared<Sound>(std::vector(bytes.begin(), bytes.end()),
                                       static_cast<std::size_t>(file.info().frames));

    std::vector<SoundFrame> frames = readAll(file);
    // An empty sound is left out, as resample takes the address of the first frame.
    if (fileRate != rate && !frames.empty())
        frames = resample(frames, static_cast<double>(rate) / fileRate);
    frames.shrink_to_fit();
    return std::make_shared<Sound>(std::move(frames), bytes.size());
}

SoundGenerator Sound::read(std::shared_ptr<const Sound> sound, std::size_t from) {
    if (sound->isDecoded())
        return [sound, from](std::span<SoundFrame> block) mutable {
            // The generator's own from moves on with each call. A sound of 3000 frames read in
            // blocks of 1024 gives 1024, 1024, 952 and then 0; a start past the end gives 0 at
            // once.
            const auto left = sound->frames().subspan(std::min(from, sound->frames().size()));
            const std::size_t count = std::min(left.size(), block.size());
            std::copy_n(left.begin(), count, block.begin());
            from += count;
            return count;
        };
    const auto file = std::make_shared<SoundFile>(sound->_file);
    if (from > 0)
        file->goTo(from);
    // The file only views the bytes in the sound, so the generator holds both.
    return [sound, file](std::span<SoundFrame> block) { return file->read(block); };
}

} // namespace platform
