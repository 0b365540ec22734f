#include "packer/Sheet.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace packer {

namespace {

/// Keeps neighbours out of each other when an image is drawn smaller or between pixels.
constexpr int gap = 2;
/// What every device that can run the game takes as a texture.
constexpr int largestSide = 4096;

/// About as wide as the sheet gets high.
int widthFor(const std::vector<Spot>& spots) {
    double area = 0;
    int width = 0;
    for (const Spot& spot : spots) {
        area += double(spot.width + gap) * (spot.height + gap);
        width = std::max(width, spot.width + gap);
    }
    return std::clamp(int(std::sqrt(area) * 1.05), width, std::max(width, largestSide));
}

} // namespace

std::vector<Sheet> arrange(std::vector<Spot>& spots) {
    std::vector<size_t> order(spots.size());
    std::iota(order.begin(), order.end(), 0);
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return spots[a].height > spots[b].height; });

    // Row by row, the highest first.
    const int width = widthFor(spots);
    std::vector<Sheet> sheets;
    int x = 0, y = 0, rowHeight = 0;
    for (const size_t index : order) {
        Spot& spot = spots[index];
        if (x + spot.width > width) {
            x = 0;
            y += rowHeight + gap;
            rowHeight = 0;
        }
        if (sheets.empty() || y + spot.height > largestSide) {
            sheets.emplace_back();
            x = y = rowHeight = 0;
        }
        spot.x = x;
        spot.y = y;
        x += spot.width + gap;
        rowHeight = std::max(rowHeight, spot.height);
        Sheet& sheet = sheets.back();
        sheet.width = std::max(sheet.width, spot.x + spot.width);
        sheet.height = std::max(sheet.height, spot.y + spot.height);
        sheet.spots.push_back(index);
    }
    return sheets;
}

} // namespace packer
