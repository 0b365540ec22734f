#pragma once

#include "platform/core/Layers.h"

#include <cstddef>
#include <functional>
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

/// Fills a block with the next part of a sound, and answers how many frames that were: fewer than it holds at the end.
using SoundGenerator = std::function<std::size_t(std::span<SoundFrame>)>;

/// A sound, which any number of channels play at once. It never changes, so any thread may make and read it.
///
/// A short one is decoded. A long one, such as music, would take twenty times the room of its file: it stays as it is
/// there, and whoever plays it decodes it meanwhile.
class Sound {
public:
    /// Frames a second of every sound and of the output.
    static constexpr int rate = 44100;
    static constexpr double framesPerMs = rate / 1000.0;

    /// The sound of a whole WAV, OGG, FLAC or MP3 file. Throws when the bytes are none of these.
    static std::shared_ptr<const Sound> decode(std::span<const std::byte> file);
    /// Gives the frames one after the other, from that one on.
    static SoundGenerator read(std::shared_ptr<const Sound> sound, std::size_t from = 0);

    /// A sound of these frames; fileSize is what they took in the file that they come from.
    explicit Sound(std::vector<SoundFrame> frames, std::size_t fileSize = 0)
        : _frames(std::move(frames)), _length(_frames.size()), _fileSize(fileSize) {}
    /// A long sound of that many frames, which stays encoded.
    Sound(std::vector<std::byte> file, std::size_t length)
        : _file(std::move(file)), _length(length), _fileSize(_file.size()) {}

    bool isDecoded() const { return _file.empty(); }
    double lengthMs() const { return static_cast<double>(_length) / framesPerMs; }
    /// None of a long sound.
    std::span<const SoundFrame> frames() const { return _frames; }
    std::size_t fileSize() const { return _fileSize; }

private:
    std::vector<SoundFrame> _frames;
    std::vector<std::byte> _file;
    std::size_t _length;
    std::size_t _fileSize;
};

} // namespace platform
