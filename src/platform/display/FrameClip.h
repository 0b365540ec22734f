#pragma once

#include "platform/display/Image.h"

#include <vector>

namespace platform {

/// Shows a list of textures one after the other. It moves only when it is told how much time has passed.
///
/// It raises `complete` each time it has come to its end: once however far it is advanced at a time.
class FrameClip : public Described<FrameClip, Image> {
public:
    static constexpr const char* complete = "complete";

    FrameClip(std::vector<std::shared_ptr<Texture>> textures, double framesPerSecond);

    void play() { _isPlaying = true; }
    void pause() { _isPlaying = false; }
    /// Pauses, and goes back to the first frame.
    void stop();

    bool isPlaying() const { return _isPlaying && !isComplete(); }
    /// Whether a clip that doesn't loop is at its end.
    bool isComplete() const { return !_isLooping && _time >= totalTime(); }
    bool isLooping() const { return _isLooping; }
    void setLooping(bool isLooping) { _isLooping = isLooping; }

    std::size_t currentFrame() const;
    /// Goes to the start of a frame.
    void setCurrentFrame(std::size_t frame);
    void setFrameDuration(std::size_t frame, double seconds);
    /// In seconds.
    double totalTime() const { return _ends.back(); }

    void advance(double seconds);

private:
    double start(std::size_t frame) const { return frame == 0 ? 0 : _ends[frame - 1]; }
    void goTo(double time);

    std::vector<std::shared_ptr<Texture>> _textures;
    /// When each frame ends.
    std::vector<double> _ends;
    double _time = 0;
    bool _isPlaying = true;
    bool _isLooping = true;
};

} // namespace platform
