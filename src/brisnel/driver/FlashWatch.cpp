#include "brisnel/driver/FlashWatch.h"

#include "platform/core/Log.h"
#include "platform/display/GpuStage.h"
#include "platform/display/NativeStage.h"
#include "platform/runtime/Clock.h"

#include <algorithm>
#include <array>
#include <deque>

namespace brisnel {
namespace {

constexpr int width = 64, height = 36;
using Color = std::array<int, 3>;
using Picture = std::array<Color, width * height>;

Picture shrink(const Bitmap& bitmap) {
    Picture picture{};
    for (int cell = 0; cell < width * height; ++cell) {
        const int x = cell % width, y = cell / width;
        const int left = x * bitmap.width() / width, right = (x + 1) * bitmap.width() / width;
        const int top = y * bitmap.height() / height, bottom = (y + 1) * bitmap.height() / height;
        for (int row = top; row < bottom; ++row)
            for (int column = left; column < right; ++column)
                for (int channel = 0; channel < 3; ++channel)
                    picture[cell][channel] += bitmap.pixel(column, row)[channel];
        for (int& channel : picture[cell])
            channel /= std::max((right - left) * (bottom - top), 1);
    }
    return picture;
}

constexpr int leastDifference = 40;

/// Whether a colour lies beside the way from one to another.
bool isStrange(const Color& color, const Color& before, const Color& after) {
    for (int channel = 0; channel < 3; ++channel)
        if (color[channel] <= std::min(before[channel], after[channel]) - leastDifference ||
            color[channel] >= std::max(before[channel], after[channel]) + leastDifference)
            return true;
    return false;
}

bool differ(const Color& color, const Color& other) {
    return isStrange(color, other, other);
}

/// On how much of the screen that holds.
template <class Condition>
double shareWhere(const Condition& holds) {
    int cells = 0;
    for (int cell = 0; cell < width * height; ++cell)
        cells += holds(cell);
    return static_cast<double>(cells) / (width * height);
}

class FlashWatch {
public:
    void see(const Bitmap& bitmap) {
        constexpr double shortestLookMs = 300, wholePicture = 0.5;
        const double now = Clock::current().sinceStart();
        const Picture next = shrink(bitmap);
        const bool isCut = !_frames.empty() && shareWhere([&](int cell) {
                                                   return differ(next[cell], _frames.back().picture[cell]);
                                               }) >= wholePicture;
        _frames.push_back({now, next, isCut});
        while (_frames.size() > 1 && _frames[1].ms <= now - shortestLookMs)
            _frames.pop_front();
        if (!hasComeAndGone() && !hasBeenCutAway())
            return;
        logError("Something has flashed up");
        _frames.clear();
    }

private:
    struct Frame {
        double ms;
        Picture picture;
        /// Whether it has taken the place of another one at once.
        bool isCut;
    };

    static constexpr double leastShare = 0.2;

    /// What was there before is there again.
    bool hasComeAndGone() const {
        const Picture& before = _frames.front().picture;
        const Picture& after = _frames.back().picture;
        return std::ranges::any_of(_frames, [&](const Frame& frame) {
            return shareWhere([&](int cell) {
                       return !differ(before[cell], after[cell]) &&
                              isStrange(frame.picture[cell], before[cell], after[cell]);
                   }) >= leastShare;
        });
    }

    /// One picture has followed another, and that a third one.
    bool hasBeenCutAway() const {
        const Picture& after = _frames.back().picture;
        for (std::size_t index = 1; _frames.back().isCut && index + 1 < _frames.size(); ++index)
            if (_frames[index].isCut && shareWhere([&](int cell) {
                                            return isStrange(_frames[index].picture[cell],
                                                             _frames[index - 1].picture[cell], after[cell]);
                                        }) >= leastShare)
                return true;
        return false;
    }

    /// Of the last 0.3 seconds.
    std::deque<Frame> _frames;
};

} // namespace

void watchForFlashes(NativeStage& stage) {
    const auto look = [&stage, watch = FlashWatch(), frame = 0]() mutable {
        // The device's own sheets come and go as they like.
        if (stage.numChildren() > 0)
            watch = {};
        // As often as the game itself draws what goes on without an end.
        else if (++frame % 2 == 0)
            watch.see(*stage.picture());
    };
    stage.addEventListener(FrameEvent::enterFrame, look);
}

} // namespace brisnel
