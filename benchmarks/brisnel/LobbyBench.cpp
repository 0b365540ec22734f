#include "GameFrames.h"
#include "platform/display/SimulatedInput.h"

using namespace brisnel;
using platform::TouchPhase;
using platform::simulated::mouse;

namespace {

/// Frames while the board glides on after the finger was lifted. It goes there and back.
double panningBoard() {
    GameFrames game("s1");
    const double width = game.stage().stageWidth();
    const double height = game.stage().stageHeight() * 0.8;
    std::vector<double> ratios;
    for (int throws = 0; throws < 16; ++throws) {
        const double direction = throws % 2 == 0 ? -1 : 1;
        mouse(TouchPhase::began, {width / 2, height});
        for (int step = 1; step <= 5; ++step) {
            game.advance(16);
            mouse(TouchPhase::moved, {width / 2 + direction * step * width / 12, height});
        }
        game.advance(16);
        mouse(TouchPhase::ended, {width / 2 + direction * 5 * width / 12, height});
        game.advance(16);
        ratios.push_back(game.ratio());
        game.advance(3000);
    }
    return median(std::move(ratios));
}

const bool registered = bench::add({"lobby_frame", "x", 3, panningBoard});

} // namespace
