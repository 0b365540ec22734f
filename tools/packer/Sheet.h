#pragma once

#include <string>
#include <vector>

namespace packer {

/// What every device that can run the game takes as a texture.
constexpr int largestSide = 4096;

/// Where something lies on a sheet, in pixels.
struct Spot {
    int x = 0, y = 0, width = 0, height = 0;

    bool operator==(const Spot&) const = default;
};

/// An image that holds many, with the indexes of the spots that lie on it.
struct Sheet {
    int width = 0, height = 0;
    std::vector<size_t> spots;
};

/// Finds a place for each of the spots, whose sizes are given, on as few sheets as it takes.
std::vector<Sheet> arrange(std::vector<Spot>& spots);

} // namespace packer
