/*
 * Keeps statistics on asset packs in debug builds and turns them into a log report or a CSV table.
 * Pack events leave time stamps, from which durations are worked out later; loaded assets and
 * requests are recorded beside them. An asset's time depends on its pack's loadStart event, which
 * therefore has to come before assetLoaded(). The reports only read what was gathered.
 */
#include "sorbel/assets/MemoryManager.h"

#include "platform/core/Find.h"
#include "platform/core/Log.h"
#include "platform/runtime/Clock.h"
#include "platform/runtime/Device.h"
#include "sorbel/core/BuildGlobalProperties.h"

#include <algorithm>
#include <cmath>

namespace sorbel {
namespace {

/// In bytes of free memory.
constexpr std::size_t criticalLevel = 5 * 1024;
constexpr std::size_t dangerousLevel = 15 * 1024;

double now() {
    return Clock::current().sinceStart();
}

/// As in "1.50Kb".
std::string sizeText(std::size_t bytes) {
    constexpr const char* units[] = {"bytes", "Kb", "MB", "GB"};
    auto size = static_cast<double>(bytes);
    std::size_t unit = 0;
    // Stops at the last unit, however large the number gets. 1536 bytes are divided once and give
    // "1.50Kb"; 512 stay "512.00bytes".
    for (; size >= 1024 && unit + 1 < std::size(units); ++unit)
        size /= 1024;
    return fmt::format("{:.2f}{}", size, units[unit]);
}

} // namespace

MemoryManager& MemoryManager::instance() {
    static MemoryManager manager;
    return manager;
}

// The same event coming again overwrites its time, so durations are those of the latest one.
void MemoryManager::packEvent(const std::string& packName, const std::string& event) {
    if (BuildGlobalProperties::isDebug())
        _packs[packName].events[event] = now();
}

void MemoryManager::assetRequested(const std::string& assetName) {
    if (BuildGlobalProperties::isDebug())
        ++_requests[assetName];
}

void MemoryManager::assetLoaded(const std::string& packName, const std::string& assetName, std::size_t size) {
    if (!BuildGlobalProperties::isDebug())
        return;
    Pack& pack = _packs[packName];
    // Measured from the start of the pack's load, not from the asset before: with a start at 100,
    // an asset ready at 130 gets 30, and the next at 150 gets 50.
    const double time = now() - pack.events[loadStart];
    _totalTime += time;
    pack.loaded.push_back({assetName, size, time});
    updateMemoryUsage();
}

void MemoryManager::updateMemoryUsage() {
    const auto memory = Device::current().memory();
    if (memory.free < criticalLevel) {
        logError("Free memory has reached a low level. Please dispose unused resources");
        return;
    }
    if (memory.free < dangerousLevel)
        logWarn("Free memory has reached a dangerous level. Please dispose unused resources");
    _peakMemory = std::max(_peakMemory, memory.used);
}

// Gives 0 when either event was never recorded.
double MemoryManager::Pack::timeBetween(const char* start, const char* end) const {
    const double* first = findIn(events, start);
    const double* last = findIn(events, end);
    return first && last ? *last - *first : 0;
}

void MemoryManager::logReport() const {
    constexpr const char* rule = "=================== ";
    // Times are kept in milliseconds, hence the division.
    std::string report = fmt::format("\n{0}\nMEMORY USAGE REPORT \n{0}\nPeak Memory :{1}\nTotal time :{2} seconds",
                                     rule, sizeText(_peakMemory), _totalTime / 1000);
    for (const auto& [name, pack] : _packs)
        if (!pack.loaded.empty())
            report += describe(name, pack);
    logInfo("{}", report);
}

std::string MemoryManager::describe(const std::string& name, const Pack& pack) const {
    // Requests are counted by asset name alone, so one request marks assets of that name in all
    // packs as used. Two used out of three make 67%.
    const auto used =
        std::ranges::count_if(pack.loaded, [&](const LoadedAsset& asset) { return _requests.contains(asset.name); });
    std::string text =
        fmt::format("\n\n=============================\nPack Name : {}\nUsage Ratio : {}%\n"
                    "Parsing Time : {}\nLoading Time : {}",
                    name, std::lround(100.0 * static_cast<double>(used) / static_cast<double>(pack.loaded.size())),
                    pack.timeBetween(parseStart, parseEnd), pack.timeBetween(loadStart, loadEnd));
    for (const LoadedAsset& asset : pack.loaded)
        text += fmt::format("\nName: {}, Size:{}, Time:{}, Usage: {}", asset.name, sizeText(asset.size), asset.time,
                            valueIn(_requests, asset.name));
    return text;
}

std::string MemoryManager::printCSV() const {
    std::string table = "\nPack Name,Parsing Time,Loading Time \n";
    // Unlike the report, this lists packs that have loaded nothing, too.
    for (const auto& [name, pack] : _packs)
        table += fmt::format("{},{},{} \n", name, pack.timeBetween(parseStart, parseEnd),
                             pack.timeBetween(loadStart, loadEnd));
    return table;
}

} // namespace sorbel
