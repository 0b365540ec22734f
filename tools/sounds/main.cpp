#include "packer/Synthesiser.h"
#include "platform/sound/SoundWriter.h"

#include <cstdio>
#include <fstream>

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: %s SOURCE.synth FILE\nWrites the sound to a WAV or OGG file, to be heard.\n",
                     arguments[0]);
        return 2;
    }
    try {
        const std::filesystem::path path = arguments[2];
        std::ofstream file(path, std::ios::binary);
        const auto format = path.extension() == ".ogg" ? platform::SoundFormat::ogg : platform::SoundFormat::wav;
        platform::SoundWriter(file, format).write(packer::synthesise(arguments[1]));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
