/*
 * Synthesises a sound from its source, writes it to a file whose name decides the format, and then
 * prints measurements of those same frames.
 */
#include "packer/Loudness.h"
#include "packer/Synthesiser.h"
#include "platform/sound/SoundWriter.h"

#include <cstdio>
#include <fstream>

namespace {

// impressionOf takes a list of samples for each ear, so the frames are split first, left into 0
// and right into 1.
void print(const std::vector<platform::SoundFrame>& sound) {
    packer::Ears ears;
    for (const platform::SoundFrame frame : sound) {
        ears[0].push_back(frame.left);
        ears[1].push_back(frame.right);
    }
    const packer::Impression heard = packer::impressionOf(ears);
    std::printf("%.2f s, %.1f LUFS, peak %.1f dB, on a phone %+.1f, on one speaker %+.1f, above 5 kHz %.1f, "
                "any 3 s %+.1f to %+.1f, seam %.2f\n",
                heard.seconds, heard.loudness, heard.peak, heard.onPhone, heard.onOneSpeaker, heard.high,
                heard.quietest, heard.loudest, heard.seam);
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr,
                     "usage: %s SOURCE.synth FILE\nWrites the sound to a WAV or OGG file, to be heard, and says what "
                     "it is like.\n",
                     arguments[0]);
        return 2;
    }
    try {
        std::ofstream file(arguments[2], std::ios::binary);
        const auto sound = packer::synthesise(arguments[1]);
        // The writer is a temporary that is destroyed at the end of this statement, so it is done
        // with the stream before the flush.
        platform::SoundWriter(file, platform::soundFormatOf(arguments[2])).write(sound);
        // One check serves for opening and writing, since a stream that failed earlier stays
        // failed; the flush brings out errors of what was still buffered.
        if (!file.flush())
            throw std::runtime_error(std::string("Can't write ") + arguments[2]);
        print(sound);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
