/*
 * Pauses a game that plays on a local server, throws the context of its stage away and compares
 * pictures pixel by pixel. Right after the loss, more than half of the pixels have to differ; two
 * seconds later, none may. After that, the game has to go on and still take a tap.
 */
#include "brisnel/DrivenGame.h"
#include "brisnel/Play.h"
#include "brisnel/Program.h"
#include "platform/TemporaryStorage.h"
#include "server/Server.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace brisnel;

namespace {

/// The share of the pixels that differ.
double difference(const Bitmap& a, const Bitmap& b) {
    int count = 0;
    for (int y = 0; y < a.height(); ++y)
        for (int x = 0; x < a.width(); ++x)
            count += a.colorAt(x, y) != b.colorAt(x, y);
    return static_cast<double>(count) / (a.width() * a.height());
}

} // namespace

/// A phone takes the GPU away from a game that it puts into the background.
TEST(LostContextTest, LeavesNoTrace) {
    const TemporaryStorage storage;
    server::Server server(PACKED_CONTENT "/downloads");
    Options options = drivenGame(server.start());
    options.profile = Device::Profile::android;
    Program program(options);
    Driver driver(program);
    const auto play = [&](const char* command) { brisnel::play(driver, command, std::source_location::current()); };
    play("expect anchorGame1");
    play("advance 1000");
    play("pause");
    // The picture taken next is compared with one from two seconds later, so everything has to
    // stand still by then. That is why the pause gets this time to settle.
    play("advance 2000");
    const auto before = program.stage()->picture();
    program.stage()->recreateContext();
    EXPECT_GT(difference(*before, *program.stage()->picture()), 0.5) << "Nothing was lost";
    play("advance 2000");
    EXPECT_EQ(difference(*before, *program.stage()->picture()), 0);
    play("resume");
    play("tap anchorGame1/componentHitArea");
    play("expect btn_spin");
}
