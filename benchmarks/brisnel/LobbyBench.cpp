/*
 * Measures frames of the lobby while its board is dragged to and fro, once as it is and once
 * crowded with friends. Both measures start a game of their own, let three seconds pass and share
 * the same panning, which moves the board a step before each timed frame. The crowd is set up
 * before that, so it costs only what it adds to a frame.
 */
#include "GameFrames.h"
#include "brisnel/lobby/MachineLobbyContentView.h"

using namespace brisnel;

namespace {

/// Frames while the board pans, its layers at their own speeds.
double panBoard(GameFrames& game) {
    const auto board = game.screen().getChildViewsByClass<MachineLobbyAreaView>().at(0)->element();
    const auto near = board->getChildElementByName("ComponentBGLayer1");
    const auto far = board->getChildElementByName("ComponentBGLayer2");
    double step = -4;
    // From 0, the board goes left by 4 a frame until it is at -404, turns, and comes back to 0
    // before it turns again. The bounds are checked before the step, so it passes each by one
    // step.
    const auto pan = [&] {
        // Not farther than a player can.
        if (board->x() < -400 || board->x() > -4)
            step = board->x() < -400 ? 4 : -4;
        board->setX(board->x() + step);
        // The layers are children of the board and move with it, so each takes back a part of the
        // step. When the board moves by -4, this one moves by about -2.7 on the screen and the far
        // one by -2.
        near->setX(near->x() - step / 3);
        far->setX(far->x() - step / 2);
    };
    // Fifteen ratios of 40 frames each are 600 steps, enough for several turns of the board.
    return bench::median(15, [&] { return game.ratio(pan); });
}

double panningBoard() {
    GameFrames game;
    game.advance(3000);
    return panBoard(game);
}

/// With a hundred of them, who fill every place beside every machine.
double panningFriends() {
    constexpr int friends = 100, people = 12, firstPerson = 5001;
    GameFrames game;
    game.advance(3000);
    std::vector<platform::Value> scores;
    for (int number = 0; number < friends; ++number) {
        // The hundred scores share twelve users: numbers 0, 12 and 24 all belong to 5001, and
        // number 11 to 5012.
        const auto user = platform::record({{"id", std::to_string(firstPerson + number % people)}});
        scores.emplace_back(platform::record({{"score", number}, {"user", user}}));
    }
    const auto content = game.screen().getChildViewsByClass<MachineLobbyContentView>().at(0);
    content->showFriends(FriendsByLevel(scores, ""), *platform::Shared<ProfilePicLoaderCache>());
    // Places are shown whether or not the scores above have filled them, so the number of drawn
    // places doesn't depend on how the friends are spread.
    for (const auto& row : game.screen().getChildViewsByClass<MachineLobbyAreaView>().at(0)->friendRows())
        for (const auto& place : row)
            place->element()->setVisible(true);
    game.advance(1000);
    return panBoard(game);
}

const bool isLobbyRegistered = bench::add({"lobby_frame", "x", 3, panningBoard}) &&
                               bench::add({"lobby_frame_with_friends", "x", 3, panningFriends});

} // namespace
