#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <vector>

namespace platform {

/// What both ears hear at one moment.
struct SoundFrame {
    float left = 0;
    float right = 0;

    bool operator==(const SoundFrame&) const = default;
};

/// A decoded sound, which any number of channels play at once. It never changes, so any thread may make and read it.
class Sound {
public:
    /// Frames a second of every sound and of the output.
    static constexpr int rate = 44100;
    static constexpr double framesPerMs = rate / 1000.0;

    /// Decodes a whole WAV, OGG, FLAC or MP3 file. Throws when the bytes are none of these.
    static std::shared_ptr<const Sound> decode(std::span<const std::byte> file);

    /// A sound of these frames; fileSize is what they took in the file that they come from.
    explicit Sound(std::vector<SoundFrame> frames, std::size_t fileSize = 0)
        : _frames(std::move(frames)), _fileSize(fileSize) {}

    std::span<const SoundFrame> frames() const { return _frames; }
    std::size_t fileSize() const { return _fileSize; }

private:
    std::vector<SoundFrame> _frames;
    std::size_t _fileSize;
};

} // namespace platform
