#pragma once

#include <filesystem>
#include <limits>
#include <string>
#include <vector>

/// While it stands, the system refuses the next calls of a kind in this program, as it does when files run out, a card
/// is slow or a call has the loudspeaker.
class Refusals {
public:
    enum class Call { openFile, syncFile, makeThread, makeTexture, makeGpuContext, openLoudspeaker, keepLoudspeaker };
    static constexpr int all = std::numeric_limits<int>::max();

    /// Only files whose path has that part, for calls that name a file.
    explicit Refusals(Call call, int times = 1, std::string part = {});
    ~Refusals();
    Refusals(const Refusals&) = delete;
    Refusals& operator=(const Refusals&) = delete;

    /// How many calls were refused until now.
    int count() const;

private:
    const Call _call;
    const int _times;
};

/// While it stands, these files can't be read, wherever somebody moves them. What then takes their place can.
class BadSectors {
public:
    explicit BadSectors(const std::vector<std::filesystem::path>& files);
    ~BadSectors();
    BadSectors(const BadSectors&) = delete;
    BadSectors& operator=(const BadSectors&) = delete;
};

/// How often the main thread has waited until the disk itself had a file.
int countWaitsForDisk();
