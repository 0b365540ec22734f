#pragma once

#include <benchmark/benchmark.h>

#include <functional>
#include <string>

namespace bench {

using benchmark::DoNotOptimize;

/// One line of ./bench: a measured value, its unit, and the limit that it is held against.
struct Measure {
    std::string name;
    std::string unit;
    double limit;
    std::function<double()> value;
};

/// Registers a measure at start-up:
///     const bool isSignalRegistered = add({"signal_dispatch", "x", 2, [] { return ratio(dispatch, call); }});
bool add(Measure measure);

/// The seconds that one run of the function takes.
double seconds(const std::function<void()>& run);

/// How many times as long the subject takes as the baseline. Both run in turn, for a second, and the shortest run of
/// each counts: whoever shares the processor, a neighbour on the same core included, only makes a run longer. A run of
/// less than a millisecond finds a quiet moment even on a busy machine.
double ratio(const std::function<void()>& subject, const std::function<void()>& baseline);

/// The memory that this process has for itself, in MB: not the files of its program and its libraries.
double memoryHeld();

/// How often to repeat something that is wanted so many times: once, while the measures are only tried.
int runs(int wanted);

/// The middle one of what so many runs of the function answer.
double median(int wantedRuns, const std::function<double()>& measure);

} // namespace bench
