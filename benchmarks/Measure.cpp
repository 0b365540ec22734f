#include "Measure.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <limits>
#include <span>
#include <string_view>
#include <thread>
#include <vector>

namespace bench {
namespace {

std::vector<Measure>& measures() {
    static std::vector<Measure> all;
    return all;
}

/// Whether the measures are only tried, not taken.
bool isTrial = false;

} // namespace

bool add(Measure measure) {
    measures().push_back(std::move(measure));
    return true;
}

double seconds(const std::function<void()>& run) {
    const auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

double ratio(const std::function<void()>& subject, const std::function<void()>& baseline) {
    const int fewestRuns = runs(7);
    const double longEnough = isTrial ? 0 : 1;
    double subjectTime = std::numeric_limits<double>::infinity();
    double baselineTime = subjectTime;
    double passed = 0;
    for (int run = 0; run < fewestRuns || passed < longEnough; ++run) {
        const double times[]{seconds(subject), seconds(baseline)};
        subjectTime = std::min(subjectTime, times[0]);
        baselineTime = std::min(baselineTime, times[1]);
        passed += times[0] + times[1];
    }
    return subjectTime / baselineTime;
}

double memoryHeld() {
    malloc_trim(0);
    std::size_t all = 0;
    std::size_t resident = 0;
    std::size_t shared = 0;
    std::ifstream("/proc/self/statm") >> all >> resident >> shared;
    return static_cast<double>((resident - shared) * static_cast<std::size_t>(getpagesize())) / 1e6;
}

int runs(int wanted) {
    return isTrial ? 1 : wanted;
}

double median(int wantedRuns, const std::function<double()>& measure) {
    std::vector<double> values(runs(wantedRuns));
    std::ranges::generate(values, measure);
    const auto middle = values.begin() + std::ssize(values) / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

} // namespace bench

/// Prints "name value unit ratio" for every measure, or for those whose name holds one of the arguments. With "--once"
/// as the first argument, it tries each for a moment.
int main(int argc, char** argv) {
    // A signal ends it. A game's window would take that for a player's wish to leave.
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);
    // Shared pointers count in a dearer way once there has been a second thread, and the game always has some.
    std::thread([] {}).join();
    std::span<char*> parts(argv + 1, argv + argc);
    if (!parts.empty() && parts.front() == std::string_view("--once")) {
        bench::isTrial = true;
        parts = parts.subspan(1);
    }
    auto& all = bench::measures();
    std::ranges::sort(all, {}, &bench::Measure::name);
    bool isWhole = true;
    for (const bench::Measure& measure : all) {
        const auto isPartOfName = [&](const char* part) { return measure.name.find(part) != std::string::npos; };
        if (!parts.empty() && std::ranges::none_of(parts, isPartOfName))
            continue;
        try {
            const double value = measure.value();
            std::printf("%s %.3g %s %.2f\n", measure.name.c_str(), value, measure.unit.c_str(), value / measure.limit);
            std::fflush(stdout);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s: %s\n", measure.name.c_str(), error.what());
            isWhole = false;
        }
    }
    return isWhole ? 0 : 1;
}
