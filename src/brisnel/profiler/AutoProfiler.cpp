/*
 * Counts frames and seconds for named measures, collects errors, and sends both to the server as
 * JSON. startProfile opens a measure, each frame adds to all open ones, and stopProfile moves it
 * to the finished ones, which sendAll empties together with the errors. Texts of errors go to one
 * endpoint, while their number joins the measures at the other.
 */
#include "brisnel/profiler/AutoProfiler.h"

#include "brisnel/common/rest/Server.h"
#include "platform/core/Log.h"
#include "platform/display/DisplayList.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Device.h"
#include "proto/Bootstrap.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <fmt/ranges.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace brisnel {
namespace {

using Kind = sorbel::AutoProfilerEnum;

constexpr std::size_t MAX_MESSAGES = 20;
constexpr std::size_t MAX_MESSAGE_LEN = 2000;
/// Errors that have as much in common are the same one.
constexpr std::size_t keyLength = 30;

// Gives the text quoted and escaped. Bytes that aren't valid UTF-8 are replaced, since the library
// would throw on them by default.
std::string jsonText(std::string_view text) {
    return nlohmann::json(text).dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);
}

/// The server takes these characters for its own.
std::string dashed(std::string text) {
    std::ranges::replace_if(text, [](char letter) { return letter == '.' || letter == ','; }, '-');
    return text;
}

// Takes what lies between "//" and the next slash, or the end if there is none. A text without
// "//" comes back whole.
std::string hostOf(const std::string& url) {
    const std::size_t scheme = url.find("//");
    const std::size_t start = scheme == std::string::npos ? 0 : scheme + 2;
    return scheme == std::string::npos ? url : url.substr(start, url.find('/', start) - start);
}

/// Rounded to two digits, halves up: 60, 6.0, 0.50 and 1.2e+2.
std::string inTwoDigits(double value) {
    // The value becomes a two-digit number and an exponent: 0.498 has exponent -1 and digits 50,
    // which prints as 0.50 with 1 - (-1) = 2 decimals. Zero has no logarithm, so it takes exponent
    // 0 and prints as 0.0.
    int exponent = value > 0 ? static_cast<int>(std::floor(std::log10(value))) : 0;
    int digits = static_cast<int>(std::floor(value / std::pow(10, exponent - 1) + 0.5));
    // Rounding can reach three digits: 99.7 gives 100, which turns into 10 with exponent 2 and
    // prints as 1.0e+2.
    if (digits == 100) {
        digits = 10;
        ++exponent;
    }
    // Above exponent 1 the number of decimals below would be negative, so larger values need this
    // form.
    if (exponent < -6 || exponent > 1)
        return fmt::format("{}.{}e{:+}", digits / 10, digits % 10, exponent);
    return fmt::format("{:.{}f}", digits * std::pow(10, exponent - 1), 1 - exponent);
}

std::string describeBuild(const std::string& assetUrl) {
    using Build = BuildGlobalProperties;
    const Device& device = Device::current();
    const bool isDebug = Logger::isEnabled(LogLevel::debug);
    const std::pair<const char*, std::string> facts[] = {
        {"buildtype", isDebug ? "Debug" : "release"},
        {"deviceName", "unknown"},
        {"dlcBucket", dashed(hostOf(assetUrl))},
        {"firmware", "unknown"},
        {"manufacturer", dashed(device.manufacturer)},
        {"os", dashed(device.operatingSystem)},
        {"platform", Build::isDesktop()   ? "desktop"
                     : Build::isAndroid() ? "android"
                                          : "ios"},
        // The display list comes with the application.
        {"vitrelVersion", device.applicationVersion},
        {"version", device.applicationVersion},
    };
    std::vector<std::string> lines;
    for (const auto& [name, value] : facts)
        lines.push_back(fmt::format("\"{}\": {}", name, jsonText(value)));
    return fmt::format("{}", fmt::join(lines, ",\n"));
}

/// Both endpoints take one text, by their own name.
struct SendMeasures {
    const char* endpoint;
    std::string json;

    void write(Record& values) const { values.set(endpoint, json); }
};

} // namespace

AutoProfiler::AutoProfiler() {
    const Shared<BrisnelConfigModel> config;
    const Shared<DisplayList> displayList;
    // The asset configuration must be there before the profiler is created. The text is built once
    // and goes into each record.
    _metadata = describeBuild(*config->bootstrapConfig->assetConfig->clientAssetBaseUrl);
    displayList->stage()->addEventListener(FrameEvent::enterFrame, bound<&AutoProfiler::onEnterFrame>(this));
    setInstance(this);
}

void AutoProfiler::onEnterFrame(FrameEvent& event) {
    for (Measure& measure : _active) {
        ++measure.frames;
        measure.seconds += event.passedTime();
    }
}

void AutoProfiler::startProfile(std::string_view name, Kind kind) {
    // Only the name is compared here, but stopProfile wants the kind as well. A second start with
    // another kind is ignored, and a stop with that kind finds nothing.
    if (std::ranges::find(_active, name, &Measure::name) == _active.end())
        _active.push_back({.name = std::string(name), .kind = kind});
}

void AutoProfiler::stopProfile(std::string_view name, Kind kind) {
    const auto measure = std::ranges::find_if(
        _active, [&](const Measure& active) { return active.name == name && active.kind == kind; });
    if (measure == _active.end())
        return;
    // The measure is moved out before the erase, which invalidates the iterator.
    _finished.push_back(std::move(*measure));
    _active.erase(measure);
}

void AutoProfiler::addException(std::string_view info) {
    // The set keeps its keys after sending, so an error that was sent once isn't gathered again.
    // Its second result tells whether the key is new.
    if (!info.empty() && _seenErrors.emplace(info.substr(0, keyLength)).second)
        _errors.emplace_back(info.substr(0, MAX_MESSAGE_LEN));
}

bool AutoProfiler::isMessageQueueFull() const {
    // Each list counts for itself, and 21 entries are the first to be too many. Nothing is turned
    // away then; this only tells the caller.
    return _errors.size() > MAX_MESSAGES || _finished.size() > MAX_MESSAGES;
}

void AutoProfiler::sendAll() {
    // What fails on the way may be an error to report, and end here again.
    const auto errors = std::exchange(_errors, {});
    auto measures = std::exchange(_finished, {});
    if (!errors.empty()) {
        // The number of errors travels in `frames`, where sendStats looks for it.
        measures.push_back(
            {.name = "clientErrors", .kind = Kind::CLIENT_ERRORS, .frames = static_cast<int>(errors.size())});
        sendErrors(errors);
    }
    if (!measures.empty())
        sendStats(measures);
}

void AutoProfiler::sendErrors(const std::vector<std::string>& errors) {
    auto logs = nlohmann::json::array();
    for (const std::string& error : errors)
        logs.push_back({{"level", "SEVERE"}, {"value", error}});
    // addException cuts by bytes and may split a letter, so broken UTF-8 has to be replaced here
    // too.
    server().ask(SendMeasures{
        "logs", nlohmann::json{{"logs", logs}}.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace)});
}

void AutoProfiler::sendStats(const std::vector<Measure>& measures) {
    std::vector<std::string> records;
    for (const Measure& measure : measures) {
        // The kind decides the value: the count for errors, the seconds for loading, and otherwise
        // frames per second, so 120 frames in 2 seconds give 60. A rate with no time measured is
        // left out, as it would divide by zero.
        if (measure.kind == Kind::CLIENT_ERRORS)
            records.push_back(describe(measure, std::to_string(measure.frames)));
        else if (measure.kind == Kind::LOADING_TIME)
            records.push_back(describe(measure, inTwoDigits(measure.seconds)));
        else if (measure.seconds > 0)
            records.push_back(describe(measure, inTwoDigits(measure.frames / measure.seconds)));
    }
    server().ask(SendMeasures{"stats", fmt::format("[\n{}\n]\n", fmt::join(records, ",\n"))});
}

// `value` goes in without quotes and has to be a valid JSON number, which 1.2e+2 is as well. The
// name is quoted by jsonText already.
std::string AutoProfiler::describe(const Measure& measure, const std::string& value) const {
    return fmt::format("{{\n\"statId\": \"{}\",\n\"metadata\": {{\n\"statName\": {},\n{}\n}},\n\"value\": {},\n"
                       "\"type\": \"{}\",\n\"timestamp\": {:.0f}\n}}",
                       nameOf(measure.kind), jsonText(measure.name), _metadata, value,
                       measure.kind == Kind::CLIENT_ERRORS ? "Meter" : "Histogram", Clock::current().wallTime() / 1000);
}

void AutoProfilerInitCommand::execute() {
    // The profiler is fetched first, so that it counts frames before the bus tells of the first
    // measure.
    injector().get<AutoProfiler>();
    bus().tell(BeginProfile{"InitLoading", Kind::LOADING_TIME});
}

} // namespace brisnel
