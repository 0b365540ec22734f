/*
 * Checks a view that holds one piece of content, either a symbol built from a layout or another
 * view, and fits it into a box. The layout set up by the fixture gives symbols whose scale and
 * place can be worked out by hand. Answers to loading are collected as words, in order. The later
 * tests are about ownership: when former content is disposed of, kept or handed on.
 */
#include "sorbel/display/widget/AnchorView.h"

#include "sorbel/display/view/ViewEvents.h"
#include "sorbel/display/widget/ClipRectView.h"
#include "sorbel/display/widget/WidgetFixture.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::Point;
using testing::ElementsAre;

class AnchorViewTest : public WidgetFixture {
protected:
    // The box measures 100 by 50 with its origin at the top left. 'middle' shifts it by half its
    // size, so that its origin lies in its centre. 'slot' carries the anchor's own size, and
    // building 'broken' raises an error.
    AnchorViewTest() {
        startLayout("<container name='middle'><children><child reference='box'><transform a='1' b='0' c='0' d='1' "
                    "x='-50' y='-25'/></child></children></container>"
                    "<container name='nothing'/>"
                    "<container name='slot'><children><child reference='middle'>"
                    "<params type='AnchorComponent' mutex='class'><param name='anchorWidth' type='number' value='50'/>"
                    "<param name='anchorHeight' type='number' value='50'/></params></child></children></container>"
                    "<container name='broken'><children><child reference='lost'/></children></container>"
                    "<image name='lost' width='9' height='9'><texture name='lost'/></image>");
    }

    std::shared_ptr<AnchorView> make(const AnchorFit& fit) {
        const auto anchor = create<AnchorView>(makeContainer(), fit);
        anchor->bindEvent(UIViewEvents::ANCHOR_LOAD_COMPLETE, [this] { answers.push_back("complete"); });
        anchor->bindEvent(UIViewEvents::ANCHOR_LOAD_FAILED, [this] { answers.push_back("failed"); });
        return anchor;
    }
    // Expects exactly one child, so it also checks that former content isn't left beside the new.
    static std::shared_ptr<IDisplayElement> contentOf(const AnchorView& anchor) {
        EXPECT_EQ(anchor.elementAsContainer()->numChildren(), 1);
        return anchor.elementAsContainer()->getChildElementAt(0);
    }

    std::vector<std::string> answers;
};

TEST_F(AnchorViewTest, FitsAndAlignsItsContent) {
    struct Case {
        const char* symbol;
        AnchorFit fit;
        double scale;
        Point place;
    };
    // The smaller ratio decides: 200 by 200 around 100 by 50 gives min(2, 4) = 2. The place is the
    // alignment times the scaled size, less the scaled left or top edge. For the box that is -0.5
    // * 200 - 0 = -100, and for 'middle' -0.5 * 200 + 100 = 0. A height of 0 leaves the scale at
    // 1, as does a symbol without a size.
    const Case cases[] = {
        {"box", {}, 1, {0, 0}},
        {"box", {200, 200}, 2, {0, 0}},
        {"box", {200, 200, {-0.5, -0.5}}, 2, {-100, -50}},
        {"middle", {200, 200, {-0.5, -0.5}}, 2, {0, 0}},
        {"middle", {200, 0, {-1, -1}}, 1, {-50, -25}},
        {"box", {.width = 200, .height = 200, .restrictMaxScale = true}, 1, {0, 0}},
        {"nothing", {200, 200, {-0.5, -0.5}}, 1, {0, 0}},
    };
    for (const Case& expected : cases) {
        const auto anchor = make(expected.fit);
        anchor->setAsset("demo", expected.symbol);
        const auto content = contentOf(*anchor);
        EXPECT_DOUBLE_EQ(content->scaleX(), expected.scale) << expected.symbol;
        EXPECT_EQ((Point{content->x(), content->y()}), expected.place) << expected.symbol;
    }
}

TEST_F(AnchorViewTest, RestrictsTheScaleThatIsSeen) {
    const auto small = makeContainer();
    small->setScale(0.5);
    const auto anchor = make({.width = 400, .height = 400, .restrictMaxScale = true});
    small->addChild(*anchor->element());
    anchor->setAsset("demo", "box");
    // The fit alone would give min(4, 8) = 4. The limit applies to the scale on the screen, and
    // the parent already halves it, so 2 * 0.5 = 1 is the most allowed.
    EXPECT_EQ(contentOf(*anchor)->scaleX(), 2);
}

TEST_F(AnchorViewTest, BuildsASymbolOnce) {
    const auto anchor = make({});
    anchor->setAsset("demo", "box");
    const auto first = contentOf(*anchor);
    // The same symbol again keeps the element and gives no second answer. An unknown one fails
    // each time it is asked for, and leaves the content in place.
    anchor->setAsset("demo", "box");
    EXPECT_TRUE(contentOf(*anchor)->equals(*first));
    for (int times = 0; times < 2; ++times)
        anchor->setAsset("demo", "unknown");
    EXPECT_TRUE(contentOf(*anchor)->equals(*first));
    anchor->setAssetByReference(nullptr);
    EXPECT_THAT(answers, ElementsAre("complete", "failed", "failed"));
}

TEST_F(AnchorViewTest, TriesAgainWhatRaisedAnError) {
    const auto anchor = make({});
    EXPECT_ANY_THROW(anchor->setAsset("demo", "broken"));
    // A symbol that raised an error must not be remembered as built, or this second call would be
    // skipped in silence.
    EXPECT_ANY_THROW(anchor->setAsset("demo", "broken"));
}

TEST_F(AnchorViewTest, ShowsAViewOnceItIsInitialised) {
    const auto anchor = make({});
    const auto former = create<View>(build("box"));
    anchor->setView(former);
    EXPECT_EQ(former->parentView(), anchor.get());

    // Without handlers on this signal nothing initializes a new view, so next waits until the test
    // does it.
    View::signalViewConstructed.removeAll();
    const auto next = create<View>(build("box"));
    anchor->setView(next);
    // The former view stays until its successor is ready, so the anchor isn't empty in between.
    EXPECT_FALSE(former->isDisposed());
    next->initialize();
    EXPECT_TRUE(former->isDisposed());
    EXPECT_TRUE(contentOf(*anchor)->equals(*next->element()));

    // Setting the view it already holds must not dispose of it as a former one.
    anchor->setView(next);
    EXPECT_FALSE(next->isDisposed());
    anchor->dispose();
    EXPECT_TRUE(next->isDisposed());
}

TEST_F(AnchorViewTest, KeepsItsContentWhenTheNextViewFails) {
    const auto anchor = make({});
    const auto former = create<View>(build("box"));
    anchor->setView(former);
    View::signalViewConstructed.removeAll();
    const auto next = create<View>(build("box"));
    anchor->setView(next);
    next->dispose();
    // Fails at once, as the view has already ended. Both failures leave the former view in place,
    // and setting that one gave no answer at all. Only an explicit null clears it.
    anchor->setView(next);
    EXPECT_FALSE(former->isDisposed());
    EXPECT_THAT(answers, ElementsAre("failed", "failed"));
    anchor->setView(nullptr);
    EXPECT_TRUE(former->isDisposed());
}

TEST_F(AnchorViewTest, ForgetsAViewThatMovesOn) {
    const auto anchor = make({});
    const auto other = make({});
    const auto view = create<View>(build("box"));
    anchor->setView(view);
    // The view now belongs to the other anchor, so clearing the first one must not touch it.
    other->setView(view);
    anchor->clear();
    EXPECT_FALSE(view->isDisposed());
    EXPECT_TRUE(contentOf(*other)->equals(*view->element()));
    // Takes the view out without ending it. By default clearing would dispose of the view it
    // holds.
    other->clear(AnchorView::FormerView::keep);
    EXPECT_FALSE(view->isDisposed());
    EXPECT_EQ(view->parentView(), nullptr);
}

TEST_F(AnchorViewTest, TakesItsBoxFromTheLayout) {
    const auto anchor = makeFirstChildOf<AnchorView>("slot");
    // The content that the layout put in the slot is gone before any asset is set.
    EXPECT_EQ(anchor->elementAsContainer()->numChildren(), 0);
    anchor->setAsset("demo", "box");
    // The size comes from the layout's parameters: min(50 / 100, 50 / 50) = 0.5.
    EXPECT_EQ(contentOf(*anchor)->scaleX(), 0.5);
}

TEST_F(AnchorViewTest, ClipsAContainerToItsOwnBounds) {
    const auto container = makeContainer();
    const auto window = build("box");
    window->setX(30);
    container->addChild(*window);
    const auto view = create<ClipRectView>(window);
    const auto clip = std::dynamic_pointer_cast<IClippableDisplayElementContainer>(window->parent())->clipRect();
    // The clip is set on the window's parent and in that parent's coordinates, so it starts at x
    // 30, where the window was moved to.
    EXPECT_EQ(clip, (platform::Rect{30, 0, 100, 50}));
    EXPECT_EQ(view->clipRect(), clip);
}
