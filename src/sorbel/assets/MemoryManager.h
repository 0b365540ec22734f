#pragma once

#include <cstddef>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace sorbel {

/// Measures the packs for developers: how long they take, how large their assets are and how often they are asked for.
/// It keeps nothing but in debug builds.
class MemoryManager {
public:
    static constexpr const char* parseStart = "parseStart";
    static constexpr const char* parseEnd = "parseEnd";
    static constexpr const char* loadStart = "loadStart";
    static constexpr const char* loadEnd = "loadEnd";

    static MemoryManager& instance();

    void packEvent(const std::string& packName, const std::string& event);
    void assetRequested(const std::string& assetName);
    void assetLoaded(const std::string& packName, const std::string& assetName, std::size_t size);

    /// Writes what was measured to the log.
    void logReport() const;
    /// The times of each pack, as comma-separated text.
    std::string printCSV() const;

private:
    struct LoadedAsset {
        std::string name;
        std::size_t size;
        double time;
    };
    struct Pack {
        std::map<std::string, double> events;
        std::vector<LoadedAsset> loaded;

        double timeBetween(const char* start, const char* end) const;
    };

    void updateMemoryUsage();
    std::string describe(const std::string& name, const Pack& pack) const;

    std::map<std::string, int> _requests;
    std::map<std::string, Pack> _packs;
    std::uint64_t _peakMemory = 0;
    double _totalTime = 0;
};

} // namespace sorbel
