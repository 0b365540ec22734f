/*
 * Checks masking by reading single pixels of a rendered window. The fixture builds scene, masked
 * container and mask through the factory, and each test then changes one of them and reads colours
 * at points inside and outside of the mask. The mask is a child of scene at its origin, yet it
 * counts from the origin of the masked container: its opaque part covers x 20 to 30 and y 20 to 50
 * in the window.
 */
#include "platform/display/Rectangle.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/TestWindow.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"

#include <gmock/gmock.h>

using namespace sorbel;

namespace {

constexpr std::uint32_t red = 0xFF0000;
constexpr std::uint32_t blue = 0x0000FF;
constexpr std::uint32_t black = 0;

/// A red box of 40 by 40 in a masked container at (20, 20). The mask is 20 wide and 30 high, and opaque on its left
/// half.
class MaskedElementTest : public testing::Test {
protected:
    MaskedElementTest() {
        scene->addChild(*masked);
        scene->addChild(*mask);
        masked->setX(20);
        masked->setY(20);
        masked->addChild(*content);
        mask->addChild(*factory.createFilledDisplayElement(10, 30));
        // Invisible, but it widens the mask from 10 to 20, which gives the inverted mask something
        // to show.
        const auto clear = factory.createFilledDisplayElement(20, 30);
        clear->setAlpha(0);
        mask->addChild(*clear);
        // Comes after the mask has got its children, since a mask without dimensions is refused.
        masked->setMask(mask);
        // Seen beside what it masks.
        mask->setAlpha(1);
    }

    TestWindow window{100, 80};
    VitrelDisplayElementFactory factory;
    std::shared_ptr<IDisplayElementContainer> scene =
        std::dynamic_pointer_cast<IDisplayElementContainer>(adaptDisplayObject(window.root.get()));
    std::shared_ptr<IMaskedDisplayElement> masked = factory.createMaskedDisplayElement();
    std::shared_ptr<IDisplayElement> content = factory.createFilledDisplayElement(40, 40, red);
    std::shared_ptr<IDisplayElementContainer> mask = factory.createDisplayElementContainer();
};

} // namespace

TEST_F(MaskedElementTest, ShowsItsContentThroughTheMask) {
    EXPECT_EQ(window.colorAt(25, 25), red);
    EXPECT_EQ(window.colorAt(35, 25), black);
    EXPECT_EQ(window.colorAt(25, 55), black);
    masked->setInvertMask(true);
    EXPECT_EQ(window.colorAt(25, 25), black);
    EXPECT_EQ(window.colorAt(35, 25), red);
    // The content reaches to x = 60, but the mask ends at 40. Inverting swaps clear and opaque
    // within the mask's bounds and reveals nothing beyond them.
    EXPECT_EQ(window.colorAt(45, 25), black);
}

TEST_F(MaskedElementTest, FollowsItsContentAndItsMask) {
    EXPECT_EQ(window.colorAt(25, 25), red);
    masked->addChild(*factory.createFilledDisplayElement(40, 40, blue));
    EXPECT_EQ(window.colorAt(25, 25), blue);
    mask->setX(10);
    EXPECT_EQ(window.colorAt(25, 25), black);
    EXPECT_EQ(window.colorAt(35, 25), blue);

    // What changes while it is hidden shows afterwards.
    scene->setVisible(false);
    // The colour is dropped; the reads before and after the removal are there for the drawing
    // while the scene is hidden.
    window.colorAt(0, 0);
    masked->removeChildAt(1);
    window.colorAt(0, 0);
    scene->setVisible(true);
    EXPECT_EQ(window.colorAt(35, 25), red);

    window.native->recreateContext();
    EXPECT_EQ(window.colorAt(35, 25), red);
}

TEST_F(MaskedElementTest, RefusesWhatCannotMask) {
    const auto message = [&](const std::shared_ptr<IDisplayElement>& other) -> std::string {
        try {
            masked->setMask(other);
        } catch (const platform::Error& error) {
            return error.what();
        }
        return {};
    };
    EXPECT_EQ(message(nullptr), "Expected an object of type Node or VitrelDisplayElement, but got none");
    // Black shows that the old mask is still in place after the refused null. After the refused
    // 0x5 mask the same point is red: by then the old mask is gone and the content shows unmasked.
    EXPECT_EQ(window.colorAt(35, 25), black);
    EXPECT_EQ(message(factory.createFilledDisplayElement(0, 5)),
              "Mask must have dimensions. Current dimensions are 0x5.");
    EXPECT_EQ(window.colorAt(35, 25), red);
}
