#include "GameFrames.h"
#include "brisnel/common/events/OptionsEvents.h"
#include "platform/context/Bus.h"
#include "platform/display/Rectangle.h"

#include <ctime>

using namespace brisnel;
using namespace platform;

namespace {

/// What a device does in ten seconds in which nobody touches it.
struct Rest {
    explicit Rest(GameFrames& game) {
        constexpr double seconds = 10;
        const std::uint64_t first = Node::nextPicture();
        const std::clock_t begin = std::clock();
        game.advance(seconds * 1000);
        picturesPerSecond = static_cast<double>(Node::nextPicture() - first) / seconds;
        work = static_cast<double>(std::clock() - begin);
    }

    double picturesPerSecond;
    /// Of all threads, which do that of the GPU as well.
    double work;
};

void settleDown(GameFrames& game) {
    game.advance(5000);
    game.stage().setFramesPerPicture(1);
}

/// Below all else, something moves that can't wait, so that each frame is drawn as a whole.
void moveEverything() {
    const auto stage = DisplayList::current()->stage();
    const auto speck = create<Rectangle>(1, 1, 0);
    stage->addChildAt(speck, 0);
    stage->addEventListener(FrameEvent::enterFrame, [speck] { speck->setX(1 - speck->x()); });
}

void stayInLobby(GameFrames&) {}

void goToMachine(GameFrames& game) {
    game.enter("s1g1m1");
}

void openDialog(GameFrames& game) {
    goToMachine(game);
    Shared<Bus>()->tell(ShowAbout{});
}

bool addRest(const std::string& where, void (*go)(GameFrames&)) {
    const auto countPictures = [go] {
        GameFrames game;
        go(game);
        settleDown(game);
        return Rest(game).picturesPerSecond;
    };
    const auto compareWork = [go] {
        GameFrames game;
        go(game);
        settleDown(game);
        const double work = Rest(game).work;
        moveEverything();
        return work / Rest(game).work;
    };
    // Scenery has 30 pictures a second, and each clock another one.
    constexpr double mostPictures = 33, mostWork = 0.6;
    return bench::add({"rest_pictures_" + where, "/s", mostPictures, countPictures}) &&
           bench::add({"rest_work_" + where, "x", mostWork, compareWork});
}

const bool arePicturesRegistered =
    addRest("in_lobby", stayInLobby) && addRest("on_machine", goToMachine) && addRest("behind_dialog", openDialog);

} // namespace
