#include "platform/sound/SoundWriter.h"

#include "platform/runtime/Error.h"

#include <sndfile.h>

#include <algorithm>
#include <ostream>

namespace platform {
namespace {

std::ostream& streamOf(void* output) {
    return *static_cast<std::ostream*>(output);
}

/// Lets libsndfile write to a stream as to a file. Going back is for the lengths in a WAV file's header.
SF_VIRTUAL_IO streamOperations() {
    const auto seek = [](sf_count_t offset, int whence, void* output) -> sf_count_t {
        constexpr std::ios::seekdir directions[]{std::ios::beg, std::ios::cur, std::ios::end};
        return streamOf(output).seekp(offset, directions[whence]).tellp();
    };
    const auto length = [](void* output) -> sf_count_t {
        const auto place = streamOf(output).tellp();
        const auto end = streamOf(output).seekp(0, std::ios::end).tellp();
        streamOf(output).seekp(place);
        return end;
    };
    const auto write = [](const void* bytes, sf_count_t count, void* output) -> sf_count_t {
        return streamOf(output).write(static_cast<const char*>(bytes), count) ? count : 0;
    };
    return {length, seek, nullptr, write, [](void* output) -> sf_count_t { return streamOf(output).tellp(); }};
}

} // namespace

SoundFormat soundFormatOf(const std::filesystem::path& file) {
    return file.extension() == ".ogg" ? SoundFormat::ogg : SoundFormat::wav;
}

SoundWriter::SoundWriter(std::ostream& output, SoundFormat format) : _file(nullptr, &sf_close) {
    SF_VIRTUAL_IO operations = streamOperations();
    SF_INFO info{};
    info.samplerate = Sound::rate;
    info.channels = 2;
    info.format = format == SoundFormat::ogg ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    _file.reset(sf_open_virtual(&operations, SFM_WRITE, &info, &output));
    if (!_file)
        throw Error(std::string("Can't write a sound: ") + sf_strerror(nullptr));
    sf_command(_file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
    // About 100 kbit/s. What it leaves out lies 20 dB below the music, which covers it, and the ends of a loop meet
    // without a tick. Minutes of music are most of what a phone downloads, and 0.4 would take half as much again.
    double quality = 0.2;
    sf_command(_file.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
}

void SoundWriter::write(std::span<const SoundFrame> frames) {
    // The encoder keeps a whole piece on its stack.
    constexpr std::size_t pieceSize = 4096;
    for (; !frames.empty(); frames = frames.subspan(std::min(pieceSize, frames.size()))) {
        const auto count = static_cast<sf_count_t>(std::min(pieceSize, frames.size()));
        if (sf_writef_float(_file.get(), &frames.front().left, count) != count)
            throw Error(std::string("Can't write the sound: ") + sf_strerror(_file.get()));
    }
}

} // namespace platform
