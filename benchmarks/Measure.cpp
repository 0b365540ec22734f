#include "Measure.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <limits>
#include <thread>
#include <vector>

namespace bench {
namespace {

std::vector<Measure>& measures() {
    static std::vector<Measure> all;
    return all;
}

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
    constexpr int fewestRuns = 7;
    constexpr double longEnough = 1;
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

} // namespace bench

/// Prints "name value unit ratio" for every measure, or for those whose name holds one of the arguments.
int main(int argc, char** argv) {
    // Shared pointers count in a dearer way once there has been a second thread, and the game always has some.
    std::thread([] {}).join();
    auto& all = bench::measures();
    std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.name < b.name; });
    for (const bench::Measure& measure : all) {
        const bool wanted = argc == 1 || std::any_of(argv + 1, argv + argc, [&](const char* part) {
                                return measure.name.find(part) != std::string::npos;
                            });
        if (!wanted)
            continue;
        const double value = measure.value();
        std::printf("%s %.3g %s %.2f\n", measure.name.c_str(), value, measure.unit.c_str(), value / measure.limit);
        std::fflush(stdout);
    }
}
