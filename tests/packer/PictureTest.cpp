/*
 * Draws small SVG sources and looks at single pixels, so that scaling, animating, filtering and
 * joining are judged by what lands on a canvas. The fixture writes each drawing as art.svg, which
 * is why that name returns in the names of pictures and in complaints. One colorAt draws a picture
 * on a new canvas and hands it to the other, which reads the pixel.
 */
#include "packer/Picture.h"

#include "packer/Canvas.h"
#include "packer/SourceFolder.h"

using namespace packer;

namespace {

class PictureTest : public SourceFolder {
protected:
    std::vector<Picture> read(const std::string& drawing) { return readPictures(write("art.svg", drawing)); }
};

/// The colour of a pixel as 0xAARRGGBB.
uint32_t colorAt(const Canvas& canvas, int x, int y) {
    cairo_surface_t* surface = cairo_get_target(canvas.context());
    // Cairo may hold back drawing, so the bytes can be relied on only after a flush.
    cairo_surface_flush(surface);
    // A row can be longer than its pixels, so rows are found by the stride in bytes and not by the
    // width.
    const auto* row = cairo_image_surface_get_data(surface) + y * cairo_image_surface_get_stride(surface);
    return reinterpret_cast<const uint32_t*>(row)[x];
}
uint32_t colorAt(const Picture& picture, double scale, int x, int y) {
    const Canvas canvas(int(picture.box.width * scale), int(picture.box.height * scale));
    picture.draw(canvas.context(), scale);
    return colorAt(canvas, x, y);
}

} // namespace

TEST_F(PictureTest, AFileHoldsManyPicturesThatShareTheirDefinitions) {
    // The gradient here and a picture below share the id hot, and url(#hot) still has to find the
    // gradient.
    write("palette.svg", R"svg(<svg xmlns="http://www.w3.org/2000/svg">
        <defs><linearGradient id="hot"><stop stop-color="#FF0000"/></linearGradient></defs>
        <style>.cold { fill: #0000FF }</style>
    </svg>)svg");
    const auto pictures = read(R"svg(<svg xmlns="http://www.w3.org/2000/svg">
        <defs href="palette.svg"/>
        <svg id="hot" x="500" width="10" height="10" viewBox="-5 -5 10 10">
            <rect width="5" height="5" fill="url(#hot)"/>
        </svg>
        <svg id="b" width="10" height="20" slice="4 3 2 1"><rect width="10" height="20" class="cold"/></svg>
    </svg>)svg");
    ASSERT_EQ(pictures.size(), 2);
    EXPECT_EQ(pictures[0].box.left, -5);
    // The viewBox begins at -5, so at scale 2 the rectangle from 0 to 5 covers pixels 10 to 20: 15
    // is red, 5 is empty.
    EXPECT_EQ(colorAt(pictures[0], 2, 15, 15), 0xFFFF0000);
    EXPECT_EQ(colorAt(pictures[0], 2, 5, 15), 0);
    EXPECT_EQ(colorAt(pictures[1], 1, 9, 19), 0xFF0000FF);
    // The slice 4 3 2 1 is top, right, bottom and left, which leaves 10 - 3 - 1 = 6 by 20 - 4 - 2
    // = 14.
    EXPECT_EQ(pictures[1].middle->left, 1);
    EXPECT_EQ(pictures[1].middle->width, 6);
    EXPECT_EQ(pictures[1].middle->height, 14);
}

TEST_F(PictureTest, AnAnimationBecomesFrames) {
    const auto pictures = read(R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="10" frames="4">
        <rect width="10" height="10">
            <animateTransform attributeName="transform" type="translate" values="0 0;40 0"/>
        </rect>
    </svg>)svg");
    ASSERT_EQ(pictures.size(), 4);
    EXPECT_EQ(pictures[3].name, "art.4");
    // The frames are 40 / 4 = 10 apart, so the last one stands at 30 and not at the end of the
    // animation.
    EXPECT_EQ(colorAt(pictures[0], 1, 5, 5), 0xFF000000);
    EXPECT_EQ(colorAt(pictures[3], 1, 5, 5), 0);
    EXPECT_EQ(colorAt(pictures[3], 1, 35, 5), 0xFF000000);
}

TEST_F(PictureTest, ALineOfABlurIsClosedOnTheSmallestScreens) {
    const auto pictures = read(R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="60" height="60">
        <filter id="line">
            <feGaussianBlur in="SourceAlpha" stdDeviation="1.5"/>
            <feComponentTransfer result="grown"><feFuncA type="linear" slope="22" intercept="-1.9"/></feComponentTransfer>
            <feMerge><feMergeNode in="grown"/><feMergeNode in="SourceGraphic"/></feMerge>
        </filter>
        <circle cx="30" cy="30" r="24" fill="#FFFFFF" filter="url(#line)"/>
    </svg>)svg");
    // Nothing gets through between the pixels of a slanted part.
    for (const int shift : {0, 1}) {
        // The diagonal crosses the rim of the circle near 30 - 24 * 0.71 = 13. White has as much
        // blue as alpha and gives 0, while the black line gives up to 255.
        uint32_t ink = 0;
        for (int y = 5; y < 20; ++y) {
            const uint32_t color = colorAt(pictures[0], 1, y + shift, y);
            ink = std::max(ink, (color >> 24) - (color & 0xFF));
        }
        EXPECT_GT(ink, 0xC0) << shift;
    }
}

TEST_F(PictureTest, JoinedPicturesLieOnEachOther) {
    const auto parts = read(R"svg(<svg xmlns="http://www.w3.org/2000/svg">
        <svg id="plate" width="20" height="10" viewBox="-10 -5 20 10"><rect x="-10" y="-5" width="20" height="10" fill="#F00"/></svg>
        <svg id="plum" width="4" height="14" viewBox="-2 -7 4 14"><rect x="-2" y="-7" width="4" height="14" fill="#00F"/></svg>
    </svg>)svg");
    const Picture joined = join(parts, "shownPlum");
    EXPECT_EQ(joined.box.left, -10);
    EXPECT_EQ(joined.box.height, 14);
    // Pixel 10, 0 is 0, -7 in the drawing, where only the plum is. At 10, 7 both are, and the
    // later part lies on top.
    EXPECT_EQ(colorAt(joined, 1, 10, 0), 0xFF0000FF);
    EXPECT_EQ(colorAt(joined, 1, 10, 7), 0xFF0000FF);
    EXPECT_EQ(colorAt(joined, 1, 0, 7), 0xFFFF0000);
    EXPECT_EQ(colorAt(joined, 1, 0, 0), 0);
}

TEST_F(PictureTest, SaysWhatIsWrongAndWhere) {
    // A slice of 5 takes 5 + 5 = 10 from a width of 9.
    const std::pair<const char*, const char*> mistakes[]{
        {"<svg>\n<rect></svg>", "art.svg:2: error: Start-end tags mismatch"},
        {"<svg>\n<svg id='a' width='1.5' height='2'/></svg>",
         "art.svg:2: error: a picture needs a width and a height in whole units"},
        {"<svg width='9' height='9' slice='5'/>", "art.svg:1: error: slice leaves no middle to stretch"},
        {"<svg width='9' height='9' viewBox='0 0 9 8'/>",
         "art.svg:1: error: the viewBox has other proportions than the picture"},
    };
    for (const auto& [drawing, complaint] : mistakes)
        EXPECT_EQ(complaintOf(folder, [&, &text = drawing] { read(text); }), complaint);
}

TEST(Canvas, RepeatsTheEdgeOfWhatFillsItsPicture) {
    const Canvas sheet(8, 8), picture(3, 3);
    cairo_set_source_rgb(picture.context(), 1, 0, 0);
    cairo_paint(picture.context());
    // The copy covers 2 to 4. Its edge is repeated for one more pixel on either side, at 1 and 5,
    // and 0 and 6 stay empty.
    sheet.copy(picture, picture.whole(), {2, 2, 3, 3});
    for (const auto& [place, color] : {std::pair(0, 0u), {1, 0xFFFF0000}, {2, 0xFFFF0000}, {5, 0xFFFF0000}, {6, 0u}})
        EXPECT_EQ(colorAt(sheet, place, 3), color) << place;
}
