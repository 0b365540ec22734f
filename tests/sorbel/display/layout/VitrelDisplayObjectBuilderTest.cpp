/*
 * Checks what display objects come out of layout symbols, by building small libraries written in
 * XML and looking at the nodes, names, bounds and messages that result. The helper build() writes
 * the pack demo afresh, starts a builder, loads the pack and asks for one symbol. Missing things
 * are treated in two ways: a child whose reference is not found is logged and left out, while an
 * image, flipbook, text field or mask that lacks what it needs makes the whole build throw.
 */
#include "sorbel/display/layout/VitrelDisplayObjectBuilder.h"

#include "sorbel/display/element/PixelMaskDisplayObject.h"
#include "sorbel/display/element/VitrelFlipBook.h"
#include "sorbel/display/element/VitrelNineSliceImage.h"
#include "sorbel/display/element/VitrelTextElement.h"
#include "sorbel/display/layout/LayoutFixture.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::Rect;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Left and top put the origin in the middle of the picture, which therefore covers -50 to 50
// across and -30 to 30 down.
constexpr const char* bg =
    "<image name='bg' width='100' height='60' left='-50' top='-30'><texture name='paper'/></image>";

class VitrelDisplayObjectBuilderTest : public LayoutFixture {
protected:
    /// Builds a symbol of a library of these symbols.
    std::shared_ptr<VitrelDisplayElement> build(const std::string& symbols, const std::string& name = "panel") {
        writeLayout("demo", symbols, {{"paper", {100, 60}}, {"dot", {10, 10}}});
        startBuilder();
        load("demo");
        // Drops what starting and loading have logged, so that a test can match the exact lines of
        // the build alone.
        log.lines.clear();
        return std::dynamic_pointer_cast<VitrelDisplayElement>(builder->build(AssetReference("demo", name)));
    }
    static std::string panelOf(const std::string& children) {
        return "<container name='panel'><children>" + children + "</children></container>";
    }
    /// What went wrong.
    std::string faultOf(const std::string& symbols) {
        // An empty result means only that nothing was thrown: a build that returns null ends the
        // same way, as its result is not looked at.
        try {
            build(symbols);
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }
    template <class Kind>
    static std::shared_ptr<Kind> child(const VitrelDisplayElement& parent, std::size_t index) {
        // The parent's display object must be a container, since the static cast does not check
        // it. A child of another kind than asked for gives null.
        return std::dynamic_pointer_cast<Kind>(
            static_cast<const platform::Container&>(*parent.displayObject()).childAt(index));
    }
};

} // namespace

TEST_F(VitrelDisplayObjectBuilderTest, PlacesWhatTheLayoutDescribes) {
    const auto panel = build(bg +
                             std::string("<font name='f' fontName='title' size='20'/>"
                                         "<textField name='t' width='90' height='30' font='f' textString='ok'/>") +
                             panelOf("<child reference='bg' name='a'><transform a='0' b='2' c='-2' d='0' x='5' y='6'/>"
                                     "<color alpha='0.5'/><params mutex='blendMode'><param name='blendMode' "
                                     "type='string' value='add'/></params></child>"
                                     "<child reference='t'/><child reference='bg'/>"));
    const auto a = child<platform::Image>(*panel, 0);
    EXPECT_EQ(a->name(), "a");
    EXPECT_EQ(a->alpha(), 0.5);
    EXPECT_EQ(a->blendMode().name(), "add");
    EXPECT_EQ(panel->displayObject()->hitTest({5, 6}), nullptr) << "nobody listens for touches";
    // The matrix sends x to 5 - 2y and y to 6 + 2x, a quarter turn at double size. With y from -30
    // to 30 and x from -50 to 50, the box starts at (-55, -94) and is 120 wide.
    const Rect box = a->bounds(*panel->displayObject());
    EXPECT_NEAR(box.x, 5 - 60, 1e-9);
    EXPECT_NEAR(box.y, 6 - 100, 1e-9);
    EXPECT_NEAR(box.width, 120, 1e-9);

    const auto text = child<platform::TextField>(*panel, 1);
    // A child without a name gets one made of a running number and its reference. The child named
    // a uses up no number, so the text gets 0 and the second bg gets 1.
    EXPECT_EQ(text->name(), "!NO_NAME0!_t");
    EXPECT_EQ(text->text(), "ok");
    EXPECT_EQ(text->fontSize(), 20);
    EXPECT_EQ(child<platform::Node>(*panel, 2)->name(), "!NO_NAME1!_bg");
}

TEST_F(VitrelDisplayObjectBuilderTest, LetsElementsKnowTheirLayout) {
    const auto panel = build(bg +
                             std::string("<container name='box'><children><child reference='bg' name='deep'/>"
                                         "</children></container>") +
                             panelOf("<child reference='box' name='inner'/>"));
    // The description is the symbol that an element was built from, and the instance description
    // is the child entry that placed it. The panel was asked for directly, so no entry placed it.
    EXPECT_EQ(panel->description()->name, "panel");
    EXPECT_EQ(panel->instanceDescription(), nullptr);
    // The search goes down through box, as deep is not a direct child of the panel.
    const auto deep = panel->getChildElementByName("deep");
    EXPECT_EQ(deep->description()->name, "bg");
    EXPECT_EQ(deep->instanceDescription()->name, "deep");
    EXPECT_EQ(deep->parent()->description()->name, "box");
}

TEST_F(VitrelDisplayObjectBuilderTest, StretchesImagesByTheirNineRegions) {
    const auto image = build("<image name='panel' width='100' height='60'><texture name='paper'/>"
                             "<nineSlice left='20' top='10' width='60' height='40'/></image>");
    ASSERT_TRUE(dynamic_cast<VitrelNineSliceImage*>(image->displayObject().get()));
    image->setWidth(300);
    EXPECT_EQ(image->getBounds(*image), (Rect{0, 0, 300, 60}));
}

TEST_F(VitrelDisplayObjectBuilderTest, MasksAChildWithOneThatComesLater) {
    const auto panel = build(bg + panelOf("<child reference='bg' name='a' mask='m'/><child reference='bg' name='m'/>"));
    const auto masked = child<PixelMaskDisplayObject>(*panel, 0);
    // The next line reads through this pointer, so a child that was not wrapped in a mask has to
    // end the test here.
    ASSERT_TRUE(masked);
    EXPECT_EQ(masked->numChildren(), 1u);
    EXPECT_THAT(faultOf(bg + panelOf("<child reference='bg' name='a' mask='lost'/>")), HasSubstr("There is no lost"));
}

TEST_F(VitrelDisplayObjectBuilderTest, MasksEachChildWhateverItsName) {
    // One masked child has no name and two share the name a, so finding them again by name would
    // miss one, and the count below would fall short of five.
    const auto panel = build(bg + panelOf("<child reference='bg' mask='m'/><child reference='bg' name='a' mask='m'/>"
                                          "<child reference='bg' name='a' mask='m'/><child reference='bg' name='m'/>"));
    const auto mask = child<platform::Node>(*panel, 3);
    EXPECT_EQ(mask.use_count(), 5) << "this test, the panel and the three that it masks";
}

TEST_F(VitrelDisplayObjectBuilderTest, ShowsEachFrameForItsTime) {
    // The frames of two labels whose names and numbers read the same when put together.
    std::string frames = "<frame reference='small' duration='3'><transform a='1' d='1' x='7' y='8'/></frame>";
    // Counted from zero, the last of these is frame 10 of win, which reads "win10", just as frame
    // 0 of win1 does. Were frames kept under such a joined name, one label would show the other's
    // picture.
    for (int frame = 1; frame <= 10; ++frame)
        frames += "<frame reference='small'/>";
    const auto flipbook = build(
        "<image name='small' width='10' height='10'><texture name='dot'/></image>"
        "<image name='large' width='100' height='60'><texture name='paper'/></image>"
        "<flipbook name='panel' width='100' height='60' fps='24'><sequences><sequence label='win'>" +
        frames + "</sequence><sequence label='win1'><frame reference='large'/></sequence></sequences></flipbook>");
    auto& node = static_cast<VitrelFlipBook&>(*flipbook->displayObject());
    EXPECT_EQ(node.currentLabel(), "win");
    // The first frame lasts 3 and the ten others 1 each, which makes 13 at 24 a second. The frame
    // of win1 does not count, as the time is that of the current label.
    EXPECT_DOUBLE_EQ(node.currentTotalTime(), 13 / 24.0);
    // The size is the one that the flipbook declares: the frame on show is only 10 by 10 and is
    // moved to (7, 8).
    EXPECT_EQ(node.bounds(node), (Rect{0, 0, 100, 60}));
    node.gotoLabel("win1");
    EXPECT_EQ(child<platform::Image>(*flipbook, 0)->texture()->width(), 100);
}

TEST_F(VitrelDisplayObjectBuilderTest, LeavesOutWhatItDoesNotFind) {
    const auto panel = build(bg + panelOf("<child library='ui' reference='bg'/><child reference='lost'/>"
                                          "<child reference='bg' name='a'/>"));
    EXPECT_THAT(log.lines, ElementsAre(HasSubstr("Could not find a library with name ui"),
                                       "Could not find a description for reference lost in library demo"));
    // Both children before it were left out, so the third entry of the layout is now the first
    // child.
    EXPECT_EQ(child<platform::Node>(*panel, 0)->name(), "a");

    EXPECT_EQ(builder->build(AssetReference("demo", "lost")), nullptr);
    EXPECT_THAT(log.lines.back(), HasSubstr("Asset named = lost, in library = demo could not be created."));
}

TEST_F(VitrelDisplayObjectBuilderTest, TakesSymbolsOfOtherLoadedPacks) {
    // The pack has to be written before build() starts the manager, but it is not loaded yet, so
    // the first panel comes out without its button.
    writeLayout("ui", "<container name='button'/>");
    const std::string panel = panelOf("<child library='ui' reference='button' name='ok'/>");
    EXPECT_FALSE(build(panel)->getChildElementByName("ok"));
    load("ui");
    // The same builder is asked again without a restart, so a library that was missing once must
    // not stay missing after it is loaded.
    EXPECT_TRUE(builder->build(AssetReference("demo", "panel"))->getChildElementByName("ok"));
}

TEST_F(VitrelDisplayObjectBuilderTest, ThrowsWhenALayoutCannotBeBuilt) {
    // Whole messages are compared here. In the second case neither the mask m nor an end to the
    // nesting exists, and it is the nesting that has to be reported.
    const std::pair<std::string, const char*> faults[] = {
        {panelOf("<child reference='panel'/>"), "The symbol panel in library demo contains itself"},
        {panelOf("<child reference='panel' mask='m'/>"), "The symbol panel in library demo contains itself"},
        {"<image name='panel'><texture name='lost'/></image>", "No Texture found. Cannot create image: panel"},
        {"<flipbook name='panel'><sequences><sequence label='up'/></sequences></flipbook>",
         "There are no frames in this FlipBook!"},
        {"<flipbook name='panel'><sequences><sequence label='up'><frame reference='lost'/></sequence></sequences>"
         "</flipbook>",
         "Failed to get Image: lost for FlipBook: panel"},
        {"<textField name='panel' font='lost'/>", "The library demo lacks the font of panel"}};
    for (const auto& [symbols, fault] : faults)
        EXPECT_EQ(faultOf(symbols), fault);
}
