#include "GameFrames.h"
#include "SystemCalls.h"
#include "brisnel/driver/Driver.h"
#include "platform/display/SimulatedInput.h"

#include <sys/resource.h>

using namespace brisnel;

namespace {

/// How often this thread has waited for something, and gone on.
long wakeups() {
    rusage usage{};
    getrusage(RUSAGE_THREAD, &usage);
    return usage.ru_nvcsw;
}

/// A second, while the game is in the background.
double backgroundWakeups() {
    constexpr double untilAtRestMs = 3000, secondMs = 1000;
    const int seconds = bench::runs(10);
    GameFrames game({.isInRealTime = true});
    platform::simulated::focus(false);
    game.advance(untilAtRestMs);
    const long before = wakeups();
    game.advance(seconds * secondMs);
    return static_cast<double>(wakeups() - before) / seconds;
}

/// How often a frame waits for the disk, from the first start of all to the first machine.
double syncsUntilFirstMachine() {
    const int before = diskSyncs;
    GameFrames game;
    game.enter("s1g1m1");
    return diskSyncs - before;
}

/// How often the device's radio is woken in ten minutes on a machine.
double radioWakeups() {
    constexpr double minuteMs = 60'000;
    /// For so long it stays on after each request.
    constexpr double tailMs = 10'000;
    GameFrames game;
    Driver driver(platform::sharedFrom(&game.stage()), platform::sharedFrom(&*platform::Shared<platform::Bus>()));
    // No level and no bonus game comes in between.
    driver.execute("level 30");
    driver.execute("coins 1000000");
    game.enter("s1g1m1");

    const auto now = [] { return platform::Clock::current().sinceStart(); };
    int count = 0;
    double last = now();
    onSend = [&] {
        if (now() - std::exchange(last, now()) > tailMs)
            ++count;
    };
    const double end = now() + bench::runs(10) * minuteMs;
    while (now() < end) {
        driver.execute("next 9 10 14 21 29");
        driver.execute("tap btn_spin");
    }
    onSend = {};
    return count;
}

const bool isRestRegistered = bench::add({"background_wakeups", "/s", 3, backgroundWakeups}) &&
                              bench::add({"disk_syncs", "syncs", 2, syncsUntilFirstMachine}) &&
                              bench::add({"radio_wakeups", "times", 10, radioWakeups});

} // namespace
