/*
 * Checks when a Wish asks, in seconds on a stepped clock. Each time it asks, the callback notes
 * the time and, unless a test turns that off, refuses at once. The wish then waits twice as long
 * as before, starting with 5 s, until it is granted or its owner lets it go.
 */
#include "platform/runtime/Wish.h"

#include "Refusals.h"
#include "platform/TemporaryStorage.h"
#include "platform/runtime/Application.h"
#include "platform/runtime/Loop.h"

#include <gmock/gmock.h>

using namespace platform;
using testing::ElementsAre;

namespace {

/// Wants something, and notes the seconds at which it asks.
class WishTest : public testing::Test {
protected:
    SteppedClock clock;
    Clock::Replacement replacement{clock};
    Loop loop{&clock};
    const double start = clock.sinceStart();
    std::vector<int> asked;
    bool isAnswered = true;
    std::shared_ptr<Wish> wish = create<Wish>([this] {
        asked.push_back(static_cast<int>((clock.sinceStart() - start) / 1000));
        // The refusal arrives while the wish is still asking, so it has to bear an answer from
        // inside its own callback.
        if (isAnswered)
            wish->refused();
    });
};

} // namespace

TEST_F(WishTest, AsksLaterAndLaterUntilItIsGranted) {
    wish->begin();
    loop.advance(40'000);
    // The pauses are 5, 10 and 20 s. The next is 40 s, which puts the fifth question at 75.
    EXPECT_THAT(asked, ElementsAre(0, 5, 15, 35));

    isAnswered = false;
    loop.advance(40'000);
    wish->granted();
    wish->refused();
    loop.advance(1'000'000);
    EXPECT_THAT(asked, ElementsAre(0, 5, 15, 35, 75)) << "A refusal after that comes too late";
}

TEST_F(WishTest, AsksAtOnceWhenTheGameComesBack) {
    wish->begin();
    Application::current().dispatchEvent(Event(Application::deactivate));
    loop.advance(3'600'000);
    // While deactivated it doesn't ask for an hour. On its return it asks at once, and the pause
    // is back at 5 s.
    Application::current().dispatchEvent(Event(Application::activate));
    loop.advance(6000);
    EXPECT_THAT(asked, ElementsAre(0, 3600, 3605));
}

TEST_F(WishTest, TakesSilenceForARefusal) {
    isAnswered = false;
    wish->begin();
    loop.advance(100'000);
    // Silence counts as a refusal after 90 s, and the first pause of 5 s follows.
    EXPECT_THAT(asked, ElementsAre(0, 95));
}

TEST_F(WishTest, GoesOnWithWhatWasAskedForInAnotherWay) {
    wish->beginLater();
    loop.advance(12'000);
    // Had this begun anew at 12 s, the second question would come at 17 and not at 15.
    wish->beginLater();
    loop.advance(4000);
    EXPECT_THAT(asked, ElementsAre(5, 15)) << "It doesn't begin anew with each refusal";
}

TEST_F(WishTest, TellsOnceWhenItTakesLong) {
    int told = 0;
    wish->delayed.add([&] { ++told; });
    wish->begin();
    loop.advance(9000);
    EXPECT_EQ(told, 0);
    loop.advance(600'000);
    EXPECT_EQ(told, 1);
    wish->beginAnew();
    loop.advance(20'000);
    EXPECT_EQ(told, 2);
}

TEST_F(WishTest, WaitsForFilesThatCannotBeReadNow) {
    const TemporaryStorage storage;
    files::write(storage / "name", "Kim");
    std::string name;
    const std::shared_ptr<Wish> file = create<Wish>([&] {
        name = files::read(storage / "name");
        file->granted();
    });
    {
        // The read throws inside the callback, and the wish stays open and asks again after 5 s
        // instead of passing the error on.
        const Refusals slowCard(Refusals::Call::openFile, Refusals::all, "name");
        file->begin();
    }
    EXPECT_TRUE(file->isOpen());
    loop.advance(5000);
    EXPECT_EQ(name, "Kim");
    EXPECT_FALSE(file->isOpen());
}

TEST_F(WishTest, EndsWithItsOwner) {
    wish->begin();
    wish.reset();
    loop.advance(100'000);
    Application::current().dispatchEvent(Event(Application::activate));
    EXPECT_THAT(asked, ElementsAre(0));
}
