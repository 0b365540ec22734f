#pragma once

#include "platform/sound/Sound.h"

#include <string>

struct sf_private_tag;

namespace platform {

/// Writes sound to a file, as OGG or WAV by the end of its name. Throws when it can't.
class SoundFileWriter {
public:
    explicit SoundFileWriter(const std::string& path);

    void write(std::span<const SoundFrame> frames);

private:
    std::unique_ptr<sf_private_tag, int (*)(sf_private_tag*)> _file;
};

} // namespace platform
