#pragma once

#include "platform/sound/Sound.h"

#include <filesystem>
#include <iosfwd>

struct sf_private_tag;

namespace platform {

enum class SoundFormat { wav, ogg };

/// By the end of the name: WAV, unless it is ".ogg".
SoundFormat soundFormatOf(const std::filesystem::path& file);

/// Writes a sound file, piece by piece. It is whole once the writer is gone.
class SoundWriter {
public:
    /// The stream must be binary and outlive the writer. Throws when the encoder can't start.
    SoundWriter(std::ostream& output, SoundFormat format);

    void write(std::span<const SoundFrame> frames);

private:
    std::unique_ptr<sf_private_tag, int (*)(sf_private_tag*)> _file;
};

} // namespace platform
