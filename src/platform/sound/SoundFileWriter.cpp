/*
 * Encodes stereo frames at the output's rate into a file whose format is settled when it is
 * opened.
 */
#include "platform/sound/SoundFileWriter.h"

#include "platform/runtime/Error.h"

#include <sndfile.h>

#include <algorithm>

namespace platform {

SoundFileWriter::SoundFileWriter(const std::string& path) : _file(nullptr, &sf_close) {
    SF_INFO info{};
    info.samplerate = Sound::rate;
    info.channels = 2;
    // The case of the letters counts: a name that ends with ".OGG" gives a WAV.
    info.format = path.ends_with(".ogg") ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    _file.reset(sf_open(path.c_str(), SFM_WRITE, &info));
    if (!_file)
        throw Error("Can't write " + path + ": " + sf_strerror(nullptr));
    // Without it, samples beyond full volume could wrap round to the opposite sign in 16 bits.
    sf_command(_file.get(), SFC_SET_CLIPPING, nullptr, SF_TRUE);
}

void SoundFileWriter::write(std::span<const SoundFrame> frames) {
    // The encoder keeps a whole piece on its stack.
    constexpr std::size_t pieceSize = 4096;
    // 10000 frames go out as 4096, 4096 and 1808; an empty span writes nothing.
    for (; !frames.empty(); frames = frames.subspan(std::min(pieceSize, frames.size()))) {
        const auto count = static_cast<sf_count_t>(std::min(pieceSize, frames.size()));
        if (sf_writef_float(_file.get(), &frames.front().left, count) != count)
            throw Error(std::string("Can't write the sound: ") + sf_strerror(_file.get()));
    }
}

} // namespace platform
