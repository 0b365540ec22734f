/*
 * Cuts a texture into nine images and lays them out by hand whenever the scale changes. The
 * constructor first moves the regions and the pivot from the untrimmed image to the texture, and
 * layOut then works out sizes, positions and pivot from the current scales.
 */
#include "sorbel/display/element/VitrelNineSliceImage.h"

#include "platform/display/Image.h"

namespace sorbel {

namespace {

/// Where three regions in a row begin, and how they are scaled.
struct Row {
    double starts[3];
    double scales[3];
};

/// Has the regions take up a size together: the outer ones keep theirs for as long as there is room.
Row stretch(double first, double middle, double last, double size) {
    // For regions of 10, 30 and 10 and a size of 100, the outer ones keep scale 1, the middle gets
    // 80 / 30, and the starts are 0, 10 and 90. For a size of 10 the outer ones get 0.5, the
    // middle 0, and the starts are 0, 5 and 5. The tests for more than 0 avoid dividing by zero.
    const double edges = first + last;
    const double edgeScale = size >= edges ? 1 : edges > 0 ? size / edges : 0;
    const double middleScale = size > edges && middle > 0 ? (size - edges) / middle : 0;
    return {{0, first * edgeScale, first * edgeScale + middle * middleScale}, {edgeScale, middleScale, edgeScale}};
}

} // namespace

VitrelNineSliceImage::VitrelNineSliceImage(const std::shared_ptr<Texture>& texture, Point naturalPivot,
                                           const NineSliceData& regions)
    : _regions(regions) {
    // Where the texture lies in the image that it was trimmed from.
    const Point place = texture->frame() ? Point{-texture->frame()->x, -texture->frame()->y} : Point{};
    _regions.naturalBounds = {0, 0, texture->width(), texture->height()};
    // If 5 units were trimmed off the left, a center at 20 in the whole image is at 15 in the
    // texture. This has to be done before region() cuts the textures.
    _regions.center.x -= place.x;
    _regions.center.y -= place.y;
    _alignment = {(naturalPivot.x - place.x) / texture->width(), (naturalPivot.y - place.y) / texture->height()};
    // Row by row, so a child's index is row * 3 + column, which layOut relies on.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            addChild(create<Image>(create<Texture>(texture, _regions.region(column, row))));
    layOut();
}

void VitrelNineSliceImage::setScaleX(double scale) {
    if (scale == _currentScaleX)
        return;
    _currentScaleX = scale;
    layOut();
}

void VitrelNineSliceImage::setScaleY(double scale) {
    if (scale == _currentScaleY)
        return;
    _currentScaleY = scale;
    layOut();
}

void VitrelNineSliceImage::layOut() {
    const double width = _regions.naturalBounds.width * _currentScaleX;
    const double height = _regions.naturalBounds.height * _currentScaleY;
    // The pivot follows the size: a share of 0.5 at a width of 200 gives 100.
    setPivotX(_alignment.x * width);
    setPivotY(_alignment.y * height);

    const auto size = [&](int column, int row) { return _regions.region(column, row); };
    // The widths come from the top row and the heights from the left column, and hold for the
    // whole grid.
    const Row across = stretch(size(0, 0).width, size(1, 0).width, size(2, 0).width, width);
    const Row down = stretch(size(0, 0).height, size(0, 1).height, size(0, 2).height, height);
    for (int index = 0; index < 9; ++index) {
        Node& image = *childAt(index);
        image.setPosition(across.starts[index % 3], down.starts[index / 3]);
        image.setScaleX(across.scales[index % 3]);
        image.setScaleY(down.scales[index / 3]);
    }
}

} // namespace sorbel
