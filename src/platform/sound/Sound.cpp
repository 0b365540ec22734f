#include "platform/sound/Sound.h"

#include "platform/runtime/Error.h"

#include <samplerate.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <cstring>

namespace platform {
namespace {

/// In seconds. A small file can hold hours of silence.
constexpr std::size_t longestSound = 10 * 60;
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

using File = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

/// The first two channels of the file, or its only one for both ears.
std::vector<SoundFrame> read(SNDFILE* file, const SF_INFO& info) {
    const int channels = info.channels;
    const std::size_t mostFrames = longestSound * static_cast<std::size_t>(info.samplerate);
    std::vector<SoundFrame> frames;
    // What the file claims needn't be true.
    frames.reserve(std::min(static_cast<std::size_t>(std::max<sf_count_t>(info.frames, 0)), mostFrames));
    std::vector<float> piece(static_cast<std::size_t>(channels) * 4096);
    while (const sf_count_t count = sf_readf_float(file, piece.data(), 4096)) {
        if (frames.size() + static_cast<std::size_t>(count) > mostFrames)
            throw Error("The sound is too long");
        for (const float* frame = piece.data(); frame != piece.data() + count * channels; frame += channels)
            frames.push_back({frame[0], frame[channels > 1 ? 1 : 0]});
    }
    return frames;
}

std::vector<SoundFrame> resample(const std::vector<SoundFrame>& frames, double ratio) {
    std::vector<SoundFrame> resampled(static_cast<std::size_t>(std::ceil(static_cast<double>(frames.size()) * ratio)));
    SRC_DATA data{};
    data.data_in = &frames.data()->left;
    data.input_frames = static_cast<long>(frames.size());
    data.data_out = &resampled.data()->left;
    data.output_frames = static_cast<long>(resampled.size());
    data.src_ratio = ratio;
    if (const int error = src_simple(&data, SRC_SINC_FASTEST, 2))
        throw Error(std::string("The sound can't be converted: ") + src_strerror(error));
    resampled.resize(static_cast<std::size_t>(data.output_frames_gen));
    return resampled;
}

} // namespace

std::shared_ptr<const Sound> Sound::decode(std::span<const std::byte> bytes) {
    MemoryFile memory(bytes);
    SF_VIRTUAL_IO operations = MemoryFile::operations();
    SF_INFO info{};
    const File file(sf_open_virtual(&operations, SFM_READ, &info, &memory), &sf_close);
    if (!file)
        throw Error(std::string("Not a sound: ") + sf_strerror(nullptr));
    if (info.samplerate < slowestRate || info.samplerate > fastestRate)
        throw Error("A sound with an impossible rate");

    std::vector<SoundFrame> frames = read(file.get(), info);
    if (info.samplerate != rate && !frames.empty())
        frames = resample(frames, static_cast<double>(rate) / info.samplerate);
    frames.shrink_to_fit();
    return std::make_shared<Sound>(std::move(frames), bytes.size());
}

} // namespace platform
