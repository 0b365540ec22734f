#include "GameFrames.h"
#include "brisnel/lobby/MachineLobbyAreaView.h"

using namespace brisnel;

namespace {

/// Frames while the board pans, its layers at their own speeds.
double panningBoard() {
    GameFrames game;
    game.advance(3000);
    const auto board = game.screen().getChildViewsByClass<MachineLobbyAreaView>().at(0)->element();
    const auto near = board->getChildElementByName("ComponentBGLayer1");
    const auto far = board->getChildElementByName("ComponentBGLayer2");
    double step = -4;
    const auto pan = [&] {
        // Not farther than a player can.
        if (board->x() < -400 || board->x() > -4)
            step = board->x() < -400 ? 4 : -4;
        board->setX(board->x() + step);
        near->setX(near->x() - step / 3);
        far->setX(far->x() - step / 2);
    };
    return bench::median(15, [&] { return game.ratio(pan); });
}

const bool registered = bench::add({"lobby_frame", "x", 3, panningBoard});

} // namespace
