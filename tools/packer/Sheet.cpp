#include "packer/Sheet.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <numeric>

namespace packer {

namespace {

/// Keeps neighbours out of each other when an image is drawn smaller or between pixels.
constexpr int gap = 2;

/// How far down a sheet is taken, for each column of its pixels.
using Columns = std::vector<int>;

/// Puts the spot as far up as there is room for it, and there as far to the left.
void place(Spot& spot, Columns& taken) {
    const int width = int(taken.size());
    const auto under = [&](int x) {
        return std::pair(taken.begin() + x, taken.begin() + std::min(x + spot.width + gap, width));
    };
    spot.y = std::numeric_limits<int>::max();
    // A letter can be empty.
    for (int x = 0; x + std::max(spot.width, 1) <= width; ++x) {
        // Anywhere but beside something higher it could as well lie further to the left.
        if (x > 0 && taken[x] >= taken[x - 1])
            continue;
        const auto [first, last] = under(x);
        const int y = *std::max_element(first, last);
        if (y < spot.y) {
            spot.x = x;
            spot.y = y;
        }
    }
    const auto [first, last] = under(spot.x);
    std::fill(first, last, spot.y + spot.height + gap);
}

/// In that order, on sheets of that width.
std::vector<Sheet> arrange(std::vector<Spot>& spots, const std::vector<size_t>& order, int width) {
    std::vector<Sheet> sheets;
    Columns taken;
    for (const size_t index : order) {
        Spot& spot = spots[index];
        if (!sheets.empty())
            place(spot, taken);
        if (sheets.empty() || spot.y + spot.height > largestSide) {
            sheets.emplace_back();
            taken.assign(width, 0);
            place(spot, taken);
        }
        Sheet& sheet = sheets.back();
        sheet.width = std::max(sheet.width, spot.x + spot.width);
        sheet.height = std::max(sheet.height, spot.y + spot.height);
        sheet.spots.push_back(index);
    }
    return sheets;
}

int64_t areaOf(const std::vector<Sheet>& sheets) {
    return std::transform_reduce(sheets.begin(), sheets.end(), int64_t(0), std::plus(),
                                 [](const Sheet& sheet) { return int64_t(sheet.width) * sheet.height; });
}

} // namespace

std::vector<Sheet> arrange(std::vector<Spot>& spots) {
    double area = 0;
    int widest = 0;
    for (const Spot& spot : spots) {
        area += double(spot.width + gap) * (spot.height + gap);
        widest = std::max(widest, spot.width);
    }
    std::vector<size_t> order(spots.size());
    std::iota(order.begin(), order.end(), 0);

    // Which order and which width suits these spots best is quickly tried out.
    std::vector<Sheet> best;
    std::vector<Spot> bestSpots;
    for (const auto side : {&Spot::height, &Spot::width}) {
        std::ranges::stable_sort(order, std::greater(), [&](size_t index) { return spots[index].*side; });
        for (double proportion = 0.7; proportion < 1.5; proportion += 0.04) {
            const int width = std::clamp(int(std::sqrt(area) * proportion), widest, std::max(widest, largestSide));
            std::vector<Sheet> sheets = arrange(spots, order, width);
            if (best.empty() || areaOf(sheets) < areaOf(best)) {
                best = std::move(sheets);
                bestSpots = spots;
            }
        }
    }
    spots = std::move(bestSpots);
    return best;
}

} // namespace packer
