#include "Measure.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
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

double ratio(const std::function<void()>& subject, const std::function<void()>& baseline, int runs) {
    subject();
    baseline();
    std::vector<double> ratios;
    for (int run = 0; run < runs; ++run) {
        const double subjectTime = seconds(subject);
        ratios.push_back(subjectTime / seconds(baseline));
    }
    std::nth_element(ratios.begin(), ratios.begin() + runs / 2, ratios.end());
    return ratios[runs / 2];
}

} // namespace bench

/// Prints "name value unit ratio" for every measure, or for those whose name holds one of the arguments.
int main(int argc, char** argv) {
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
