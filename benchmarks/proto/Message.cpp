/*
 * Compares the project's own protobuf reader and writer with the classes generated by protobuf
 * itself. One large model is built in memory and encoded once, and both sides then work on those
 * same bytes. Decoding and encoding are timed separately, each as a ratio of the own code to the
 * reference, with all preparation outside the timed functions.
 */
#include "Measure.h"
#include "machine.pb.h"
#include "proto/MachineMode.h"

#include <fmt/format.h>

namespace {

using namespace bench;

// Both sides of a ratio repeat this often, so the number cancels out. In this namespace the name
// hides bench::runs.
constexpr int runs = 50;

/// A math model of some 300 kB.
std::string largeModel() {
    proto::MachineModeDescription model{.id = "large", .costToCover = {.awardId = "coins", .delta = 100}};
    for (int i = 0; i < 50; ++i) {
        model.symbolSet.push_back({.id = fmt::format("s{:02}", i), .substitutions = {"s01", "s02", "s03"}});
        model.patterns.push_back(
            {.id = fmt::format("line{}", i), .windowIds = {"r1w1", "r2w1", "r3w1", "r4w1", "r5w1"}});
    }
    for (int i = 0; i < 5; ++i) {
        proto::ReelDescription& reel = model.reels.emplace_back();
        reel.id = fmt::format("reel{}", i + 1);
        reel.windowIds = {"r1w1", "r1w2", "r1w3"};
        for (uint32_t position = 0; position < 500; ++position)
            reel.strip.push_back({.symbolId = fmt::format("s{:02}", position % 50), .weight = position});
    }
    // This makes up most of the size: 500 combinations name all 50 patterns each, and the
    // characters of those names alone come to 500 * 290 = 145,000 bytes.
    for (int i = 0; i < 500; ++i) {
        proto::SymbolCombinationDescription& combination = model.symbolCombos.emplace_back();
        combination.id = fmt::format("5_s{:02}", i);
        combination.symbols.assign(5, "s01");
        // From the second pattern on, resize(1) changes nothing, so all names gather in one
        // evaluation.
        for (const proto::PatternDescription& pattern : model.patterns)
            combination.evaluation.resize(1), combination.evaluation[0].patterns.push_back(pattern.id);
        combination.award.push_back({.awardId = "coins", .delta = i});
    }
    return write(model);
}

double decoding() {
    const std::string bytes = largeModel();
    return ratio(
        [&] {
            for (int i = 0; i < runs; ++i)
                DoNotOptimize(proto::read<proto::MachineModeDescription>(bytes));
        },
        [&] {
            for (int i = 0; i < runs; ++i) {
                // A new message each time, as read() also returns a new one; a reused message
                // could keep its memory.
                reference::MachineModeDescription model;
                DoNotOptimize(model.ParseFromString(bytes));
            }
        });
}

double encoding() {
    const std::string bytes = largeModel();
    const auto model = proto::read<proto::MachineModeDescription>(bytes);
    reference::MachineModeDescription reference;
    reference.ParseFromString(bytes);
    return ratio(
        [&] {
            for (int i = 0; i < runs; ++i)
                DoNotOptimize(write(model));
        },
        [&] {
            for (int i = 0; i < runs; ++i)
                DoNotOptimize(reference.SerializeAsString());
        });
}

const bool isMessageRegistered = add({"message_decode", "x", 1, decoding}) && add({"message_encode", "x", 1, encoding});

} // namespace
