/*
 * Exercises the Vitrel elements through their interfaces: searching the tree, bounds, blend modes,
 * texts, disposal, atlas sorting and layout helpers. An element is a wrapper over a platform node,
 * and several wrappers may share one node, so identity is checked with equals and not by pointer.
 * Disposal has two steps: the wrapper lets go at once, and the node waits for
 * DisplayObjectDisposer. Texts go through a TextLocalizer when one has been created.
 */
#include "platform/display/GpuStage.h"
#include "platform/display/Image.h"
#include "platform/runtime/Error.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/core/TextLocalizer.h"
#include "sorbel/display/element/DisplayElementUtils.h"
#include "sorbel/display/element/DisplayObjectDisposer.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayUtils.h"
#include "sorbel/display/element/VitrelTextElement.h"
#include "sorbel/display/layout/Library.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::Rect;
using testing::ElementsAre;

namespace {

/// panel holds label, inner and box; inner holds another box.
class DisplayElementTest : public testing::Test {
protected:
    // The order of adding gives the indexes that tests rely on: label 0, inner 1, box 2. Both
    // boxes share a name so that a search has to choose between them, and label stays unnamed.
    DisplayElementTest() {
        panel->setName("panel");
        inner->setName("inner");
        deepBox->setName("box");
        box->setName("box");
        panel->addChild(*label);
        panel->addChild(*inner);
        panel->addChild(*box);
        inner->addChild(*deepBox);
    }
    // The queue of the disposer is static. Emptying it here keeps nodes from being carried over
    // into the next test.
    ~DisplayElementTest() override { DisplayObjectDisposer::startDisposer(); }

    VitrelDisplayElementFactory factory;
    std::shared_ptr<IDisplayElementContainer> panel = factory.createDisplayElementContainer();
    std::shared_ptr<IDisplayElementContainer> inner = factory.createDisplayElementContainer();
    std::shared_ptr<ITextDisplayElement> label = factory.createTextDisplayElement();
    std::shared_ptr<IDisplayElement> deepBox = factory.createFilledDisplayElement(10, 20);
    std::shared_ptr<IDisplayElement> box = factory.createFilledDisplayElement(30, 40);
};

// Reaches the node under an element for what the interfaces don't offer, such as a pivot or a
// blueprint. The cast is to a reference, so an element of another kind throws std::bad_cast
// instead of giving null.
std::shared_ptr<platform::Node> nodeOf(const IDisplayElement& element) {
    return dynamic_cast<const VitrelDisplayElement&>(element).displayObject();
}

} // namespace

TEST_F(DisplayElementTest, FindsTheNearestElementBelowIt) {
    // Depth counts before order: inner comes before box among the children, yet the box in inner
    // isn't the one found. Once the near box is removed, the search reaches the deeper one, unless
    // it is limited to children. The panel itself is no candidate.
    EXPECT_TRUE(panel->getChildElementByName("box")->equals(*box));
    EXPECT_TRUE(inner->getChildElementByName("box")->equals(*deepBox));
    EXPECT_EQ(panel->getChildElementByName("panel"), nullptr);
    panel->removeChild(*box);
    EXPECT_TRUE(panel->getChildElementByName("box")->equals(*deepBox));
    EXPECT_EQ(panel->getChildElementByName("box", Search::children), nullptr);
    // A name alone isn't enough here: the remaining "box" is no text element, so the answer is
    // null.
    EXPECT_EQ(panel->getTextChildElementByName("box"), nullptr);
}

TEST_F(DisplayElementTest, FindsElementsByTheirContract) {
    EXPECT_TRUE(panel->getChildElementByClass<ITextDisplayElement>()->equals(*label));
    EXPECT_TRUE(panel->getChildElementByClass<IClippableDisplayElementContainer>()->equals(*inner));
    EXPECT_EQ(panel->getChildElementByClass<IAnimatedDisplayElement>(), nullptr);
    const std::shared_ptr<IDisplayElement> animated = factory.createAnimatedDisplayElement();
    const std::shared_ptr<IDisplayElement> masked = factory.createMaskedDisplayElement();
    // This parent is a fresh wrapper over the node of inner. What is added through it therefore
    // lands in the real tree, where a search from the panel finds it.
    deepBox->parent()->addChild(*animated);
    deepBox->parent()->addChild(*masked);
    EXPECT_TRUE(panel->getChildElementByClass<IAnimatedDisplayElement>()->equals(*animated));
    EXPECT_TRUE(panel->getChildElementByClass<IMaskedDisplayElement>()->equals(*masked));
    // A text field is a container as well. What is below a match isn't looked at.
    inner->addChild(*factory.createDisplayElementContainer());
    // The two are label and inner. The container just added lies below inner, which already
    // matches.
    EXPECT_EQ(panel->getChildrenElementsByClass<IDisplayElementContainer>(Search::descendants).size(), 2u);
    // Everything in the tree meets this contract, but just label, inner and box are counted, not
    // what inner holds.
    EXPECT_EQ(panel->getChildrenElementsByClass<IDisplayElement>().size(), 3u);
}

TEST_F(DisplayElementTest, WrapsItsParentAnewEachTime) {
    const auto parent = deepBox->parent();
    // Comparing two results by pointer would fail although they stand for the same node.
    EXPECT_NE(parent, deepBox->parent());
    EXPECT_TRUE(parent->equals(*inner));
    EXPECT_EQ(panel->parent(), nullptr);
    // The stage is no container that elements know.
    create<platform::GpuStage>(Rect{0, 0, 100, 100})->addChild(nodeOf(*panel));
    EXPECT_EQ(panel->parent(), nullptr);
}

TEST_F(DisplayElementTest, MeasuresItselfFromItsPivot) {
    nodeOf(*box)->setPivotX(-5);
    box->setX(100);
    box->setScale(2);
    // The pivot is subtracted from the bounds. In its own space the left edge is 0 - (-5) = 5. In
    // the panel it is at 100 + 2 * 5 = 110, and subtracting the pivot, unscaled, gives 115; the
    // size doubles to 60 by 80.
    EXPECT_EQ(box->getBounds(*box), (Rect{5, 0, 30, 40}));
    EXPECT_EQ(box->getBounds(*panel), (Rect{115, 0, 60, 80}));
}

TEST_F(DisplayElementTest, TakesOnlyTheBlendModesOfLayouts) {
    // The mode is registered with the platform, so its refusal below comes from the element and
    // not from an unknown name. A refused mode also doesn't leave "add" in place, but falls back
    // to auto.
    platform::BlendMode::add("mask", platform::BlendFactor::zero, platform::BlendFactor::sourceAlpha);
    auto& element = dynamic_cast<VitrelDisplayElement&>(*box);
    element.setBlendMode("add");
    EXPECT_EQ(element.blendMode().name(), "add");
    element.setBlendMode("mask");
    EXPECT_TRUE(element.blendMode().isAuto());
}

TEST_F(DisplayElementTest, IsReadAndWrittenByName) {
    // The property is looked up in the class description and then applied to an instance, so the
    // label must really be a VitrelTextElement.
    const platform::Property* alpha = platform::classOf<VitrelTextElement>().property("alpha");
    auto& element = dynamic_cast<platform::Object&>(*label);
    alpha->set(element, 0.5);
    EXPECT_EQ(alpha->get(element), platform::Value(0.5));
}

TEST_F(DisplayElementTest, AnswersWithNothingOnceDisposedOf) {
    // A second wrapper has to be taken before the disposal, since inner can't lead to its node
    // afterwards.
    const auto other = panel->getChildElementByName("inner");
    inner->dispose();
    // Disposing twice is allowed, and the calls after it neither throw nor have an effect. The
    // second wrapper shows this: its x is still 0 after setX(5).
    inner->dispose();
    inner->setX(5);
    inner->addChild(*box);
    inner->dispatchEventWith("event");
    EXPECT_TRUE(inner->isDisposed());
    EXPECT_EQ(inner->name(), "");
    EXPECT_EQ(inner->numChildren(), 0);
    EXPECT_EQ(inner->getChildElementByName("box"), nullptr);
    // A live container throws for an index that isn't there; a disposed one answers null.
    EXPECT_EQ(inner->getChildElementAt(0), nullptr);
    EXPECT_EQ(inner->parent(), nullptr);
    EXPECT_EQ(panel->getChildIndex(*inner), -1);

    // The node itself goes at the end of the tick.
    EXPECT_EQ(other->x(), 0);
    EXPECT_FALSE(nodeOf(*other)->isDisposed());
    DisplayObjectDisposer::startDisposer();
    EXPECT_TRUE(nodeOf(*other)->isDisposed());
}

namespace {

/// Notes its disposal and, once, gives up another node then.
class NotedNode : public platform::Described<NotedNode, platform::Node> {
public:
    // The list is held by reference and must outlive the node, because dispose writes to it.
    NotedNode(std::string name, std::vector<std::string>& disposed, std::shared_ptr<Node> next = nullptr)
        : _disposed(disposed), _next(std::move(next)) {
        setName(std::move(name));
    }
    void dispose() override {
        _disposed.push_back(name());
        // The exchange empties _next before the node is handed on, so another dispose would not
        // queue it twice.
        if (_next)
            DisplayObjectDisposer::addDisplayObject(std::exchange(_next, nullptr));
    }

private:
    std::vector<std::string>& _disposed;
    std::shared_ptr<Node> _next;
};

} // namespace

TEST(DisplayObjectDisposer, DisposesOfAsManyAsWereWaitingTheLatestFirst) {
    std::vector<std::string> disposed;
    const auto late = create<NotedNode>("late", disposed);
    DisplayObjectDisposer::addDisplayObject(create<NotedNode>("first", disposed));
    // Two nodes wait when the run starts, so two are taken, each from the end. Disposing "second"
    // queues "late", which is now the latest and goes next; "first" is left for the second run.
    DisplayObjectDisposer::addDisplayObject(create<NotedNode>("second", disposed, late));
    DisplayObjectDisposer::startDisposer();
    EXPECT_THAT(disposed, ElementsAre("second", "late"));
    DisplayObjectDisposer::startDisposer();
    EXPECT_THAT(disposed, ElementsAre("second", "late", "first"));
}

TEST_F(DisplayElementTest, RefusesAnIndexThatIsNotThere) {
    EXPECT_THROW(panel->getChildElementAt(3), platform::Error);
    EXPECT_THROW(panel->removeChildAt(-1), platform::Error);
    // With three children, 0 to 2 can be read or removed. Adding also accepts 3, the place after
    // the last, so 4 is the first index too high.
    EXPECT_THROW(panel->addChildAt(*factory.createDisplayElement(), 4), platform::Error);
}

TEST_F(DisplayElementTest, SortsImagesByTheAtlasesThatItMetFirst) {
    const auto texture = [] { return create<platform::Texture>(create<platform::Bitmap>(1, 1)); };
    const auto a = texture();
    const auto b = texture();
    const auto canvas = create<VitrelDisplayElementContainer>(create<platform::Sprite>());
    const auto add = [&](const std::string& name, const std::shared_ptr<platform::Texture>& from) {
        // Each image gets its own sub-texture, so images belong together by the texture they were
        // cut from and not by their own.
        const auto image = create<platform::Image>(create<platform::Texture>(from, Rect{0, 0, 1, 1}));
        image->setName(name);
        canvas->addChildAt(*create<VitrelDisplayElement>(image), canvas->numChildren());
    };
    const auto names = [&] {
        std::string all;
        for (int index = 0; index < canvas->numChildren(); ++index)
            all += canvas->getChildElementAt(index)->name();
        return all;
    };
    add("a", a);
    add("b", b);
    add("A", a);
    // The atlas of "a" was met first, so "A" moves up beside it, and images of one atlas keep
    // their order.
    canvas->sortChildrenByAtlas();
    EXPECT_EQ(names(), "aAb");

    // This takes away both images of the first atlas and leaves "b". The new "a" is added behind
    // it, yet sorts to the front: the container remembers the order of atlases even when no image
    // of them is left.
    canvas->removeChildAt(0);
    canvas->removeChildAt(0);
    add("a", a);
    canvas->sortChildrenByAtlas();
    EXPECT_EQ(names(), "ab");
}

TEST_F(DisplayElementTest, ShowsKeysWithoutTheirDollarAndNumbersAsTheyAre) {
    // No translation is registered here, so a key is shown as itself without its dollar. "12
    // coins" merely begins with a number and passes through unchanged.
    const std::pair<const char*, const char*> shown[] = {
        {"$play", "play"}, {"play", "play"}, {"$100", "100"}, {" 0x1F", " 0x1F"}, {"12 coins", "12 coins"}};
    for (const auto& [text, expected] : shown) {
        label->setText(text);
        EXPECT_EQ(label->text(), expected) << text;
    }
    // With localisation off, the dollar is ordinary text and stays.
    label->setTextLocalizationEnabled(false);
    label->setText("$play");
    EXPECT_EQ(label->text(), "$play");
}

TEST_F(DisplayElementTest, ShowsTextsInThePlayersLanguage) {
    // The label is never given the localizer: creating it is enough for the label's texts to go
    // through it.
    const auto localizer = create<TextLocalizer>();
    localizer->setCurrentLanguage("ENG_US");
    localizer->registerTextLanguageString("ENG_US", "play", "Play now");
    localizer->registerTextLanguageString("ENG_US", "coins", "%count% coins");
    label->setText("$play");
    EXPECT_EQ(label->text(), "Play now");
    label->setText("coins");
    EXPECT_EQ(label->text(), "") << "Nobody knows how many.";
    label->setTextWithParameters("coins", platform::record({{"count", 5}}));
    label->appendText("!");
    EXPECT_EQ(label->text(), "5 coins!");
    // New parameters write the text again from its key, so the appended "!" is lost.
    label->setTextParameters(platform::record({{"count", 6}}));
    EXPECT_EQ(label->text(), "6 coins");
    label->setTextLocalizationEnabled(false);
    // Thousands are grouped even with localisation off.
    label->setTextWithInt(1000);
    EXPECT_EQ(label->text(), "1,000");
}

TEST_F(DisplayElementTest, WritesATextOnlyWhenItIsAnother) {
    label->setText("win");
    label->appendText("!");
    // The same text as last set is skipped, so the appended "!" survives. Setting parameters does
    // force a new write, which drops it.
    label->setText("win");
    EXPECT_EQ(label->text(), "win!");
    label->setTextParameters(platform::record());
    EXPECT_EQ(label->text(), "win");
    // Another element over the same field doesn't know what it shows.
    panel->getChildElementByClass<ITextDisplayElement>()->setText("");
    // The text is read from the shared field and not from what this wrapper last wrote.
    EXPECT_EQ(label->text(), "");
}

TEST_F(DisplayElementTest, FillsTheParametersOfTheTextThatTheLayoutShows) {
    const auto localizer = create<TextLocalizer>();
    localizer->setCurrentLanguage("ENG_US");
    localizer->registerTextLanguageString("ENG_US", "coins", "%count% coins");
    const auto library = readLibrary("<textField name='label' textString='coins'/>");
    nodeOf(*label)->setBlueprint(library.element("label"));
    // No text was set through the label, so the key must come from the blueprint: "coins" becomes
    // "%count% coins", then "5 coins".
    label->setTextParameters(platform::record({{"count", 5}}));
    EXPECT_EQ(label->text(), "5 coins");
}

TEST_F(DisplayElementTest, IsFormattedWithWhatIsAroundIt) {
    // The first number says how many levels below are written, the second how many above. With
    // none above, "(no parent)" is written even for box, which has one.
    EXPECT_EQ(formatHierarchyAsString(*box), "  (no parent)->[VitrelDisplayElement name=\"box\"]\n");
    EXPECT_EQ(formatHierarchyAsString(*inner, 5, 5), "  [VitrelClippableDisplayElementContainer name=\"panel\"]\n"
                                                     "->  [VitrelClippableDisplayElementContainer name=\"inner\"]\n"
                                                     "      [VitrelDisplayElement name=\"box\"]\n");
    // Where the levels below run out, a container gives the number of its children instead of the
    // children.
    EXPECT_EQ(formatHierarchyAsString(*inner, 0, 1), "  [VitrelClippableDisplayElementContainer name=\"panel\"]\n"
                                                     "->  [VitrelClippableDisplayElementContainer name=\"inner\"]\n"
                                                     "      (1 children)\n");
    EXPECT_EQ(formatHierarchyAsString(*panel, 1),
              "  (no parent)->[VitrelClippableDisplayElementContainer name=\"panel\"]\n"
              "    [VitrelTextElement]\n"
              "      (0 children)\n"
              "    [VitrelClippableDisplayElementContainer name=\"inner\"]\n"
              "      (1 children)\n"
              "    [VitrelDisplayElement name=\"box\"]\n");
}

TEST_F(DisplayElementTest, IsFittedIntoRectangles) {
    // The box measures 30 by 40. The smaller of 15 / 30 and 80 / 40 is 0.5, which makes it 15 by
    // 20.
    scaleToFit(*box, {0, 0, 15, 80});
    EXPECT_EQ(box->height(), 20);
    // The height already fits, so the scale stays. The spare width is split: 10 + (35 - 15) / 2 =
    // 20.
    fitElementWithinBounds(*box, {10, 10, 35, 20});
    EXPECT_EQ(box->getBounds(*panel), (Rect{20, 10, 15, 20}));
    // The right edge, 20 + 15 = 35, is 5 too far, so x becomes 15. A height of 20 can't fit into
    // 10, and then the top edge is the one that is kept inside.
    forceElementWithinRectangle(*box, {0, 0, 30, 10});
    EXPECT_EQ(box->getBounds(*panel), (Rect{15, 0, 15, 20}));
    // Edges are rounded outwards: 1.5 to 3.5 becomes 1 to 4, and -0.5 to 0.5 becomes -1 to 1.
    EXPECT_EQ(convertBoundsToIntBounds({1.5, -0.5, 2, 1}), (Rect{1, -1, 3, 2}));
}
