/*
 * Checks how an image cut into nine regions lays them out when its size changes. The regions are
 * children 0 to 8, row by row, so 3 is the left edge, 4 the middle and 8 the bottom right corner.
 * The tests set a width or a scale and then read the children's sizes and places.
 */
#include "sorbel/display/element/VitrelNineSliceImage.h"

#include <gtest/gtest.h>

using namespace sorbel;
using platform::create;
using platform::Rect;

namespace {

/// Corners of 10 and a middle of 30, pivot in the middle.
std::shared_ptr<VitrelNineSliceImage> makePanel() {
    const auto texture = create<platform::Texture>(create<platform::Bitmap>(50, 50));
    return create<VitrelNineSliceImage>(texture, platform::Point{25, 25},
                                        NineSliceData{{0, 0, 50, 50}, {10, 10, 30, 30}});
}

} // namespace

TEST(NineSliceImage, StretchesItsMiddleAndShrinksBelowItsCorners) {
    // Two edges of 10 are kept as long as they fit: 80 leaves 80 - 20 = 60 for the middle. At 20
    // the middle is gone, and at 10 the edges share the width, 5 each.
    struct {
        double width, edge, middle;
    } const cases[] = {{50, 10, 30}, {80, 10, 60}, {20, 10, 0}, {10, 5, 0}};
    const auto panel = makePanel();
    for (const auto& [width, edge, middle] : cases) {
        panel->setWidth(width);
        EXPECT_DOUBLE_EQ(panel->childAt(3)->width(), edge) << width;
        EXPECT_DOUBLE_EQ(panel->childAt(4)->width(), middle) << width;
        EXPECT_DOUBLE_EQ(panel->width(), width);
        EXPECT_DOUBLE_EQ(panel->childAt(8)->x(), edge + middle) << width;
        EXPECT_DOUBLE_EQ(panel->height(), 50);
        // The pivot keeps its share of the width: 25 of 50 becomes 40 of 80.
        EXPECT_DOUBLE_EQ(panel->pivotX(), width / 2);
    }
}

TEST(NineSliceImage, IsResizedByItsScaleWithoutBeingScaled) {
    const auto panel = makePanel();
    panel->setScaleX(2);
    panel->setScaleY(3);
    EXPECT_EQ(panel->scaleX(), 2);
    // The scale goes into the layout, 50 * 2 = 100, and the matrix stays unscaled, so the corners
    // aren't stretched.
    EXPECT_EQ(panel->matrix().a, 1);
    EXPECT_DOUBLE_EQ(panel->width(), 100);
    EXPECT_DOUBLE_EQ(panel->height(), 150);
}

TEST(NineSliceImage, CutsATrimmedImageWhereItsRegionsAre) {
    // 5 transparent pixels were cut off at the left, and 3 at the top.
    const auto whole = create<platform::Texture>(create<platform::Bitmap>(100, 100));
    const auto trimmed = create<platform::Texture>(whole, Rect{0, 0, 45, 47}, Rect{-5, -3, 50, 50});
    const auto panel =
        create<VitrelNineSliceImage>(trimmed, platform::Point{}, NineSliceData{{0, 0, 50, 50}, {10, 10, 30, 30}});
    EXPECT_EQ(panel->bounds(*panel), (Rect{0, 0, 45, 47}));
    // The slices are given for the whole image, so the cut pixels come off the first column and
    // row: 10 - 5 = 5 and 10 - 3 = 7.
    EXPECT_EQ(panel->childAt(4)->x(), 5);
    EXPECT_EQ(panel->childAt(4)->y(), 7);
    // The whole image's origin stays where it was.
    EXPECT_DOUBLE_EQ(panel->pivotX(), -5);
    EXPECT_DOUBLE_EQ(panel->pivotY(), -3);
}
