/*
 * Builds eight cards in two rows, each showing one thing that can be drawn, and keeps the contents
 * of most of them moving. onCreated() fills them in the order in which they stand; each add method
 * gets the next free place from addCard(), and those with something to move store a closure in
 * _motions. advance() adds up the time and hands the sum to the closures, so the length of a frame
 * doesn't change the path.
 */
#include "brisnel/showcase/Showcase.h"

#include "platform/display/Image.h"
#include "platform/display/Rectangle.h"
#include "platform/display/TextField.h"
#include "sorbel/assets/AssetManager.h"
#include "sorbel/display/element/PixelMaskDisplayObject.h"
#include "sorbel/display/element/VitrelFlipBook.h"
#include "sorbel/display/element/VitrelNineSliceImage.h"

#include <numbers>

using namespace platform;
using namespace sorbel;

namespace brisnel {
namespace {

constexpr double turn = 2 * std::numbers::pi;
constexpr const char* titleFont = "spartan";
constexpr const char* textFont = "manrope";
constexpr std::uint32_t white = 0xFFFFFF;
constexpr std::uint32_t lilac = 0xD9C7FF;
constexpr std::uint32_t gold = 0xFFC83D;

constexpr int columns = 4;
constexpr double cardWidth = 120;
constexpr double cardHeight = 134;
constexpr double gap = 6;
constexpr double titleHeight = 20;

std::shared_ptr<TextField> write(Container& parent, const Rect& box, const std::string& text, double size,
                                 std::uint32_t color) {
    const auto field = create<TextField>(box.width, box.height, text, textFont, size, color);
    field->setPosition(box.x, box.y);
    field->setHAlign("center");
    field->setVAlign("center");
    parent.addChild(field);
    return field;
}

std::shared_ptr<Texture> picture(const std::string& name, const char* pack = "showcase") {
    return AssetManager::current()->texture(name, pack);
}

/// A picture with its middle at a place.
std::shared_ptr<Image> addPicture(Container& parent, const std::shared_ptr<Texture>& texture, Point place,
                                  double scale = 1) {
    const auto image = create<Image>(texture);
    // The pivot is half the unscaled texture, so the middle stays in place however the picture is
    // scaled or turned.
    image->setPivotX(texture->width() / 2);
    image->setPivotY(texture->height() / 2);
    image->setPosition(place.x, place.y);
    image->setScaleX(scale);
    image->setScaleY(scale);
    parent.addChild(image);
    return image;
}

/// One of the pieces that all screens share, with its middle at the origin.
std::shared_ptr<VitrelNineSliceImage> stretchable(const char* name, double corner, double width, double height) {
    const auto texture = picture(name, "ui");
    const Rect bounds{0, 0, texture->width(), texture->height()};
    // The part that stretches is what the corners leave: a texture 64 wide with corners of 24
    // keeps 16. It has to be wider than two corners.
    const Rect center{corner, corner, bounds.width - 2 * corner, bounds.height - 2 * corner};
    const auto image = create<VitrelNineSliceImage>(texture, Point{bounds.width / 2, bounds.height / 2},
                                                    NineSliceData{bounds, center});
    image->setWidth(width);
    image->setHeight(height);
    return image;
}

} // namespace

void Showcase::onCreated() {
    addImages();
    addNineSlice();
    addFlipbook();
    addMasks();
    addBlendModes();
    addClip();
    addText();
    addCrowd();
}

void Showcase::advance(double seconds) {
    _time += seconds;
    for (const Motion& move : _motions)
        move(_time);
}

std::shared_ptr<Sprite> Showcase::addCard(const std::string& title) {
    const double column = static_cast<double>(_numCards % columns);
    const double row = static_cast<double>(_numCards / columns);
    ++_numCards;
    const auto card = create<Sprite>();
    // Columns are spread evenly around x = 0. The sixth card has column 1 and row 1: x is (1 -
    // 1.5) * 126 = -63 and y is -74 + 140 = 66.
    card->setPosition((column - (columns - 1) / 2.0) * (cardWidth + gap), -74 + row * (cardHeight + gap));
    card->addChild(stretchable("plate", 14, cardWidth, cardHeight));
    write(*card, {-cardWidth / 2, cardHeight / 2 - titleHeight - 3, cardWidth, titleHeight}, title, 11, lilac);
    addChild(card);

    // This is what the caller gets, 10 units above the card's middle, so contents around (0, 0)
    // leave space for the title.
    const auto room = create<Sprite>();
    room->setY(-titleHeight / 2);
    card->addChild(room);
    return room;
}

void Showcase::addImages() {
    const auto card = addCard("Images");
    const auto turning = addPicture(*card, picture("orange"), {-24, -24});
    const auto fading = addPicture(*card, picture("cherry"), {26, -22});
    const auto growing = addPicture(*card, picture("plum"), {-24, 26});
    const auto tinted = addPicture(*card, picture("star"), {26, 26}, 0.6);
    _motions.push_back([=](double time) {
        turning->setRotation(time);
        fading->setAlpha(0.6 + 0.4 * std::cos(time * 2));
        // Runs from 0.65 to 1.05; the fading picture's alpha runs from 0.2 to 1.
        const double size = 0.85 + 0.2 * std::sin(time * 3);
        growing->setScaleX(size);
        growing->setScaleY(size);
        tinted->setColor(std::fmod(time, 2) < 1 ? gold : 0x7FE0FF);
    });
}

void Showcase::addNineSlice() {
    const auto card = addCard("Nine-slice");
    const auto panel = stretchable("panel", 24, 90, 84);
    card->addChild(panel);
    _motions.push_back([=](double time) {
        // The width runs from 50 to 100 and the height from 48 to 92, so neither goes below two
        // corners of 24.
        panel->setWidth(75 + 25 * std::sin(time * 1.3));
        panel->setHeight(70 + 22 * std::cos(time * 1.7));
    });
}

void Showcase::addFlipbook() {
    const auto card = addCard("Flipbook");
    constexpr int frames = 16;
    std::vector<std::shared_ptr<Texture>> textures;
    for (int frame = 1; frame <= frames; ++frame)
        textures.push_back(picture("turningCoin." + std::to_string(frame)));
    const auto flipbook = create<VitrelFlipBook>();
    flipbook->addLabelWithFrameClip("turn", create<FrameClip>(textures, frames));
    // A flipbook is placed by its upper left corner, so half the first frame's size, enlarged by
    // 1.3, is taken off to centre it.
    flipbook->setPosition(-textures[0]->width() / 2 * 1.3, -textures[0]->height() / 2 * 1.3);
    flipbook->setScaleX(1.3);
    flipbook->setScaleY(1.3);
    flipbook->gotoLabelAndPlay("turn");
    flipbook->setLooping(true);
    card->addChild(flipbook);
    // onTick() wants the milliseconds since the last call, not the total, so the closure remembers
    // the former time: from 1.5 to 1.75 seconds gives 250.
    _motions.push_back([flipbook, former = 0.0](double time) mutable {
        flipbook->onTick(static_cast<std::uint32_t>((time - std::exchange(former, time)) * 1000));
    });
}

void Showcase::addMasks() {
    const auto card = addCard("Pixel masks");
    for (const bool isInverted : {false, true}) {
        const auto masked = create<PixelMaskDisplayObject>();
        const auto island = addPicture(*masked, picture("island"), {32, 32}, 0.9);
        const auto star = create<Image>(picture("star"));
        // The star stays at the origin as the mask while only the island moves, from x 22 to 42,
        // so the cut-out shape stands still.
        masked->setMask(star);
        masked->setInverted(isInverted);
        masked->setScaleX(0.75);
        masked->setScaleY(0.75);
        masked->setPosition(-24, isInverted ? 2 : -51);
        card->addChild(masked);
        _motions.push_back([=](double time) { island->setX(32 + 10 * std::sin(time)); });
    }
}

void Showcase::addBlendModes() {
    const auto card = addCard("Blend modes");
    constexpr const char* modes[] = {"normal", "add", "screen", "multiply", "erase", "none"};
    for (int index = 0; index < 6; ++index) {
        // Three to a row, by whole-number division: index 4 is column 1, row 1, at (0, 23).
        const Point place{-36.0 + index % 3 * 36, -27.0 + index / 3 * 50};
        addPicture(*card, picture("island"), place, 0.34);
        const auto glow = addPicture(*card, picture("glow"), place, 0.5);
        glow->setBlendMode(modes[index]);
        write(*card, {place.x - 18, place.y + 13, 36, 10}, modes[index], 7, white);
    }
}

void Showcase::addClip() {
    const auto card = addCard("Clipping");
    const auto window = create<Sprite>();
    window->addChild(create<Rectangle>(96, 92, 0xF4ECFC));
    // In the window's own coordinates, the same as its background; the strips are longer and would
    // stick out.
    window->setClipRect(Rect{0, 0, 96, 92});
    window->setPosition(-48, -46);
    card->addChild(window);
    constexpr const char* fruits[] = {"cherry", "orange", "plum"};
    constexpr double distance = 46;
    for (int reel = 0; reel < 2; ++reel) {
        const auto strip = create<Sprite>();
        // Two rounds of the three fruits: the second one is what the window shows after the strip
        // jumps back.
        for (int index = 0; index < 6; ++index)
            addPicture(*strip, picture(fruits[(index + reel) % 3]), {25.0 + 46 * reel, distance * index}, 0.85);
        // Done after the pictures are in, since from here on only the strip as a whole moves.
        strip->flatten();
        window->addChild(strip);
        // Moves from -115 to 23, then jumps back by 138, three pictures. Picture 3 then stands at
        // 23, where picture 0 was, and is the same fruit. The reels run at 40 and 65 units a
        // second.
        _motions.push_back(
            [=](double time) { strip->setY(std::fmod(time * (40 + 25 * reel), 3 * distance) - 3 * distance + 23); });
    }
}

void Showcase::addText() {
    const auto card = addCard("Text");
    write(*card, {-55, -54, 110, 28}, "1,234,500", 20, gold)->setFontName(titleFont);
    const auto left = write(*card, {-52, -26, 104, 32}, "Long lines are broken between words.", 9, white);
    left->setHAlign("left");
    const auto right = write(*card, {-52, 6, 104, 16}, "Привет, ¡hola!, grüezi", 9, lilac);
    right->setHAlign("right");
    const auto shrunk = write(*card, {-52, 24, 104, 24}, "And some shrink until they fit.", 16, white);
    // Without line breaks the text can only fit by shrinking.
    shrunk->setSingleLine(true);
    shrunk->setAutoScale(true);
}

/// All of them are drawn in one go.
void Showcase::addCrowd() {
    const auto card = addCard("500 in one call");
    const auto crowd = create<Sprite>();
    card->addChild(crowd);
    // About 137.5 degrees, a fraction of a turn that keeps the coins from lining up in spokes.
    const double goldenAngle = turn * (2 - std::numbers::phi);
    std::vector<std::shared_ptr<Image>> coins;
    for (int index = 0; index < 500; ++index)
        coins.push_back(addPicture(*crowd, picture("coin", "ui"), {}, 0.16));
    _motions.push_back([=](double time) {
        // The square root spreads the coins evenly over the area: distance goes from about 0.03
        // for the first to almost 1 for the last.
        for (std::size_t index = 0; index < coins.size(); ++index) {
            // Like the seeds of a sunflower, and breathing.
            const double distance = std::sqrt((index + 0.5) / coins.size());
            const double angle = index * goldenAngle + time * 0.3;
            // The distance in the phase makes the swell travel outwards; the radius stays within
            // 48 * 1.07, about 51.
            const double radius = 48 * distance * (1 + 0.07 * std::sin(time * 3 - distance * turn));
            coins[index]->setPosition(radius * std::cos(angle), radius * std::sin(angle));
            coins[index]->setRotation(angle);
        }
    });
}

} // namespace brisnel
