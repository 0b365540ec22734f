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
        std::ofstream file(arguments[2], std::ios::binary);
        platform::SoundWriter(file, platform::soundFormatOf(arguments[2])).write(packer::synthesise(arguments[1]));
        if (!file.flush())
            throw std::runtime_error(std::string("Can't write ") + arguments[2]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
