/*
 * Turns elapsed time into a texture by searching a rising list of frame end times. Moves in time
 * go through goTo(), which sets the texture only if it differs.
 */
#include "platform/display/FrameClip.h"

#include "platform/runtime/Error.h"

namespace platform {

// The base is initialised before the members, so it reads front() before the list is moved away.
FrameClip::FrameClip(std::vector<std::shared_ptr<Texture>> textures, double framesPerSecond)
    : Described(textures.empty() ? nullptr : textures.front()), _textures(std::move(textures)) {
    if (_textures.empty())
        throw Error("A frame clip needs at least one texture", 0, "ArgumentError");
    // Written as a negation so that NaN is refused too.
    if (!(framesPerSecond > 0))
        throw Error("A frame clip needs a frame rate above 0", 0, "ArgumentError");
    for (std::size_t frame = 1; frame <= _textures.size(); ++frame)
        _ends.push_back(frame / framesPerSecond);
}

void FrameClip::stop() {
    _isPlaying = false;
    goTo(0);
}

std::size_t FrameClip::currentFrame() const {
    // A time right on a boundary belongs to the next frame: with ends 0.1 and 0.2, 0.1 is frame 1.
    // At the total time the search runs off the end, and the last frame stays.
    const auto end = std::upper_bound(_ends.begin(), _ends.end(), _time);
    return std::min<std::size_t>(end - _ends.begin(), _ends.size() - 1);
}

void FrameClip::setCurrentFrame(std::size_t frame) {
    if (frame >= _textures.size())
        throw Error("There is no such frame", 0, "ArgumentError");
    goTo(start(frame));
}

void FrameClip::setFrameDuration(std::size_t frame, double seconds) {
    if (frame >= _textures.size())
        throw Error("There is no such frame", 0, "ArgumentError");
    const double change = seconds - (_ends[frame] - start(frame));
    // Later ends shift along, so later frames keep their durations.
    for (; frame < _ends.size(); ++frame)
        _ends[frame] += change;
}

void FrameClip::advance(double seconds) {
    if (!isPlaying() || seconds <= 0)
        return;
    const double time = _time + seconds;
    const bool isAtEnd = time >= totalTime();
    {
        const Scenery scenery(_isLooping);
        goTo(!isAtEnd ? time : _isLooping ? std::fmod(time, totalTime()) : totalTime());
    }
    // Raised after the move, so that a listener can still send the clip elsewhere.
    if (isAtEnd)
        dispatchEvent(Event(complete));
}

void FrameClip::goTo(double time) {
    _time = time;
    if (const auto& texture = _textures[currentFrame()]; texture != this->texture())
        setTexture(texture);
}

} // namespace platform
