#include "sorbel/audio/AudioPitchShifter.h"

#include <cmath>

namespace sorbel {

std::size_t AudioPitchShifter::fill(std::span<SoundFrame> block) {
    // A pitch that can't be played gives silence for as long as the sound lasts.
    const bool isAudible = std::isfinite(_pitch) && _pitch > 0;
    for (std::size_t index = 0; index < block.size(); ++index) {
        for (; _progress >= 1; --_progress)
            if (!advance())
                return index;
        const auto share = static_cast<float>(_progress);
        block[index] = isAudible ? SoundFrame{std::lerp(_frame.left, _next.left, share),
                                              std::lerp(_frame.right, _next.right, share)}
                                 : SoundFrame{};
        _progress += isAudible ? _pitch : 1;
    }
    return block.size();
}

bool AudioPitchShifter::advance() {
    if (_isOver)
        return false;
    _frame = _next;
    if (_taken == _piece.size()) {
        _piece.resize(1024);
        _piece.resize(_sound(_piece));
        _taken = 0;
    }
    // The last frame stands for what would follow it.
    if (_piece.empty())
        _isOver = true;
    else
        _next = _piece[_taken++];
    return true;
}

} // namespace sorbel
