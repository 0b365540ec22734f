/*
 * Checks the elements that TarnelDisplayElementFactory makes: searching by name and class,
 * clipping, masking and text. The fixture links four elements into a small tree, two of them with
 * the same name, so that the order of a search shows in its result. The tests about pixels first
 * put the tree into the window with show, as the fixture itself doesn't.
 */
#include "platform/display/FrameClip.h"
#include "platform/runtime/Error.h"
#include "sorbel/display/TestWindow.h"
#include "sorbel/display/element/TarnelDisplayElementFactory.h"
#include "sorbel/display/element/TarnelDisplayUtils.h"
#include "sorbel/display/element/TarnelTextElement.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;

namespace {

/// panel holds inner, which holds a box, and then another box.
class ClassicElementTest : public testing::Test {
protected:
    ClassicElementTest() {
        panel->setName("panel");
        inner->setName("inner");
        deepBox->setName("box");
        box->setName("box");
        panel->addChild(*inner);
        panel->addChild(*box);
        inner->addChild(*deepBox);
    }

    static constexpr std::uint32_t red = 0xFF0000;
    static constexpr std::uint32_t blue = 0x0000FF;
    static constexpr std::uint32_t black = 0;

    // Takes the node out of the element, which has to be a NodeElement; the cast throws for
    // others.
    void show(const IDisplayElement& element) {
        window.native->addChild(dynamic_cast<const NodeElement&>(element).displayObject());
    }

    TestWindow window{100, 80};
    TarnelDisplayElementFactory factory;
    std::shared_ptr<IMaskedDisplayElement> panel = factory.createMaskedDisplayElement();
    std::shared_ptr<IDisplayElementContainer> inner = factory.createDisplayElementContainer();
    std::shared_ptr<IDisplayElement> deepBox = factory.createFilledDisplayElement(10, 20, red);
    std::shared_ptr<IDisplayElement> box = factory.createFilledDisplayElement(30, 40, blue);
};

} // namespace

TEST_F(ClassicElementTest, SearchesFromItselfDownEachBranch) {
    EXPECT_TRUE(panel->getChildElementByName("panel")->equals(*panel));
    // inner was added before box, and the search goes down each branch before it turns to the
    // next, so deepBox is found first. Search::children looks at the direct children and skips it.
    EXPECT_TRUE(panel->getChildElementByName("box")->equals(*deepBox));
    EXPECT_TRUE(panel->getChildElementByName("box", Search::children)->equals(*box));
    EXPECT_EQ(panel->getChildElementByName("other"), nullptr);
    EXPECT_TRUE(panel->getChildElementByClass<IDisplayElementContainer>()->equals(*panel));
    // The element that is asked counts as well: panel, inner and the two boxes make 4, and panel
    // and inner are the 2 containers.
    EXPECT_EQ(panel->getChildrenElementsByClass<IDisplayElement>().size(), 4u);
    EXPECT_EQ(panel->getChildrenElementsByClass<IDisplayElementContainer>().size(), 2u);
    EXPECT_TRUE(box->parent()->equals(*panel));
}

TEST_F(ClassicElementTest, ShowsTheClippedPartAtItsOrigin) {
    show(*panel);
    deepBox->setVisible(false);
    box->setX(50);
    // box covers x 50 to 80, so the clipped part from 60 to 70 is blue. It is shown at 0 to 10,
    // and its old place stays empty.
    dynamic_cast<IClippableDisplayElementContainer&>(*panel).setClipRect(platform::Rect{60, 0, 10, 10});
    EXPECT_EQ(window.colorAt(5, 5), blue);
    EXPECT_EQ(window.colorAt(15, 5), black);
    EXPECT_EQ(window.colorAt(65, 5), black);
}

TEST_F(ClassicElementTest, IsAMaskOrHasOne) {
    const auto other = factory.createFilledDisplayElement(100, 80, red);
    show(*other);
    show(*panel);
    EXPECT_THROW(panel->setMask(nullptr), platform::Error);
    panel->setMask(other);
    // The red is that of other, not of the panel: without inversion the panel serves as the mask,
    // and other shows where the panel has content, which is 30 wide. At x = 35 it is cut off.
    EXPECT_EQ(window.colorAt(5, 5), red);
    EXPECT_EQ(window.colorAt(35, 5), black);
    // Wherever it goes.
    panel->setX(20);
    window.nextFrame();
    EXPECT_EQ(window.colorAt(35, 5), red);
    EXPECT_EQ(window.colorAt(5, 5), black);

    // Inverting swaps the roles: now other masks the panel. The panel's box starts at 20 and other
    // ends at 25, so blue shows at 22, and nothing at 35.
    other->setWidth(25);
    panel->setInvertMask(true);
    EXPECT_EQ(window.colorAt(22, 30), blue);
    EXPECT_EQ(window.colorAt(35, 5), black);
}

TEST_F(ClassicElementTest, SetsTheNextTextInTheFontThatWasChosen) {
    const auto text = factory.createTextDisplayElement();
    auto& field = static_cast<platform::TextField&>(*dynamic_cast<const TarnelTextElement&>(*text).displayObject());
    text->setFontSize(30);
    // A new font size waits for the next text. Until then the field keeps its 12.
    EXPECT_EQ(field.fontSize(), 12);
    text->appendText("$key");
    EXPECT_EQ(field.fontSize(), 30);
    EXPECT_EQ(text->text(), "$key");
    EXPECT_THROW(text->setTextWithInt(5), platform::Error);
}
