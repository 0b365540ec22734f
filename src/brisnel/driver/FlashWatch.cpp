/*
 * Samples the stage on every second frame and logs an error when a picture came and went within
 * about 0.3 seconds. Each bitmap is averaged down to 64 by 36 cells and appended to a short
 * history, whose ends are then compared with what lies between them. Two patterns count: something
 * that appeared over an otherwise unchanged picture, and a picture that was cut in and cut away
 * again. Movement by one cell and mere dimming are left out of both comparisons where they would
 * look like a flash.
 */
#include "brisnel/driver/FlashWatch.h"

#include "platform/core/Log.h"
#include "platform/display/GpuStage.h"
#include "platform/display/NativeStage.h"
#include "platform/runtime/Clock.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <deque>
#include <ranges>

namespace brisnel {
namespace {

constexpr int width = 64, height = 36;
using Color = std::array<int, 3>;
using Picture = std::array<Color, width * height>;

// Neighbouring cells share their integer bounds, so each pixel falls into exactly one cell: at a
// width of 100, cell 0 takes column 0, and cell 1 takes columns 1 and 2.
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
        // A bitmap narrower than 64 or lower than 36 leaves some cells without a pixel. The 1
        // keeps these from a division by zero, and they stay black.
        for (int& channel : picture[cell])
            channel /= std::max((right - left) * (bottom - top), 1);
    }
    return picture;
}

constexpr int leastDifference = 40;

// One channel is enough: 100 against 140 differs, 100 against 139 doesn't.
bool differ(const Color& color, const Color& other) {
    return std::ranges::any_of(std::views::iota(0, 3), [&](int channel) {
        return std::abs(color[channel] - other[channel]) >= leastDifference;
    });
}

/// The colours on the way from one picture to another, also where something moves by a cell.
class Way {
public:
    Way(const Picture& before, const Picture& after) {
        for (int cell = 0; cell < width * height; ++cell) {
            const int x = cell % width, y = cell / width;
            Color &darkest = _darkest[cell], &brightest = _brightest[cell];
            darkest = brightest = before[cell];
            // At the rim, the block of 3 by 3 cells shrinks to those that exist. The cell's own
            // two colours are always in the range, so neither end of the way can lack its own
            // picture.
            for (int row = std::max(y - 1, 0); row <= std::min(y + 1, height - 1); ++row)
                for (int column = std::max(x - 1, 0); column <= std::min(x + 1, width - 1); ++column)
                    for (const Picture* const picture : {&before, &after})
                        for (int channel = 0; channel < 3; ++channel) {
                            const int value = (*picture)[row * width + column][channel];
                            darkest[channel] = std::min(darkest[channel], value);
                            brightest[channel] = std::max(brightest[channel], value);
                        }
        }
    }

    /// Whether a colour lies beside it.
    bool lacks(const Color& color, int cell) const {
        // With a range of 50 to 120 in a channel, 10 and 160 lie beside it, 11 and 159 don't.
        return std::ranges::any_of(std::views::iota(0, 3), [&](int channel) {
            return color[channel] <= _darkest[cell][channel] - leastDifference ||
                   color[channel] >= _brightest[cell][channel] + leastDifference;
        });
    }

private:
    Picture _darkest, _brightest;
};

/// On how much of the screen that holds.
template <class Condition>
double shareWhere(const Condition& holds) {
    int cells = 0;
    for (int cell = 0; cell < width * height; ++cell)
        cells += holds(cell);
    return static_cast<double>(cells) / (width * height);
}

/// As if something were about to open over it, as much as makes it look most like the other one.
Picture darken(const Picture& picture, const Picture& other) {
    constexpr double darkest = 0.3;
    // The brightness is that of least squares: the sum of picture times other, divided by the sum
    // of picture squared. The divisor starts at 1 so that an all black picture doesn't divide by
    // zero.
    double product = 0, square = 1;
    for (int cell = 0; cell < width * height; ++cell)
        for (int channel = 0; channel < 3; ++channel) {
            product += picture[cell][channel] * other[cell][channel];
            square += picture[cell][channel] * picture[cell][channel];
        }
    // A picture of 200 throughout against one of 100 gives about 0.5. At most 1, so nothing is
    // brightened to match; at least 0.3, so a bright picture that turns black still differs from
    // its darkened self.
    const double brightness = std::clamp(product / square, darkest, 1.0);
    Picture dark = picture;
    for (Color& color : dark)
        for (int& channel : color)
            channel = static_cast<int>(channel * brightness);
    return dark;
}

class FlashWatch {
public:
    void see(const Bitmap& bitmap) {
        constexpr double shortestLookMs = 300, wholePicture = 0.5;
        const double now = Clock::current().sinceStart();
        const Picture next = shrink(bitmap);
        // Has to come before the new frame is appended, as it compares with the newest one so far.
        // A cut takes at least 1152 of the 2304 cells.
        const bool isCut = !_frames.empty() && changeBetween(_frames.back().picture, next) >= wholePicture;
        _frames.push_back({now, next, isCut});
        // Keeps one frame that is at least 300 ms old, as what was there before. At 1000 ms, with
        // frames from 650, 690 and 720, the first goes and the one from 690 stays in front.
        while (_frames.size() > 1 && _frames[1].ms <= now - shortestLookMs)
            _frames.pop_front();
        if (!hasComeAndGone() && !hasBeenCutAway())
            return;
        logError("Something has flashed up");
        // Otherwise the same flash could be reported again for as long as its frames stay in the
        // history.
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

    // A cell has to differ whichever picture is darkened towards the other, so a fade in either
    // direction is no change, within the limits of darken().
    static double changeBetween(const Picture& before, const Picture& after) {
        const Picture darkBefore = darken(before, after), darkAfter = darken(after, before);
        return shareWhere(
            [&](int cell) { return differ(darkBefore[cell], after[cell]) && differ(before[cell], darkAfter[cell]); });
    }

    /// What was there before is there again.
    bool hasComeAndGone() const {
        const Picture& before = _frames.front().picture;
        const Picture& after = _frames.back().picture;
        const Way way(before, after);
        // A cell counts if both ends agree on it, while the frame shows a colour foreign to them
        // that isn't just the first picture dimmed. The two ends are tested as well, but can't
        // count, as their colours lie on the way.
        return std::ranges::any_of(_frames, [&](const Frame& frame) {
            const Picture dark = darken(before, frame.picture);
            return shareWhere([&](int cell) {
                       return !differ(before[cell], after[cell]) && way.lacks(frame.picture[cell], cell) &&
                              differ(frame.picture[cell], dark[cell]);
                   }) >= leastShare;
        });
    }

    /// One picture has followed another, and that a third one.
    bool hasBeenCutAway() const {
        // Does nothing unless the newest frame is a cut. From index 1 on, each candidate has a
        // predecessor and, since see() has dropped older frames, is less than 300 ms old.
        for (std::size_t index = 1; _frames.back().isCut && index + 1 < _frames.size(); ++index) {
            if (!_frames[index].isCut)
                continue;
            const Way way(_frames[index - 1].picture, _frames.back().picture);
            if (shareWhere([&](int cell) { return way.lacks(_frames[index].picture[cell], cell); }) >= leastShare)
                return true;
        }
        return false;
    }

    /// Of the last 0.3 seconds.
    std::deque<Frame> _frames;
};

} // namespace

void watchForFlashes(NativeStage& stage) {
    // The history and the frame count belong to the listener itself, so they last from one frame
    // to the next.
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
