#pragma once

#include <string>
#include <vector>

namespace packer {

/// Where something lies on a sheet, in pixels.
struct Spot {
    int x = 0, y = 0, width = 0, height = 0;
};

/// Finds a place for each of the spots, whose sizes are given, on sheets with a little room between them. Each sheet is
/// the list of the indexes that lie on it, and its size.
struct Sheet {
    int width = 0, height = 0;
    std::vector<size_t> spots;
};
std::vector<Sheet> arrange(std::vector<Spot>& spots);

} // namespace packer
