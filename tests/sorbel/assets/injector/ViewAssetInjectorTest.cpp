/*
 * Checks how a view gets its parts. A view class describes its members as assets, AssetMetadata
 * puts them in order, and the injector, which hears of newly constructed views, fills them from a
 * layout and has the view initialized. With the pack loaded this is done before create() returns;
 * otherwise the view waits and the loop must be advanced. Settings in the layout bring further
 * views and components through the ViewComponentBuilderDirector. Several tests count the holds on
 * a pack to see that views give theirs back.
 */
#include "sorbel/assets/injector/ViewAssetInjector.h"

#include "platform/runtime/Error.h"
#include "sorbel/display/DisplayGlobalContext.h"
#include "sorbel/display/ScreenManager.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/element/VitrelDisplayInputManager.h"
#include "sorbel/display/layout/LayoutFixture.h"
#include "sorbel/display/view/TextView.h"
#include "sorbel/display/widget/UIButton.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::Described;
using platform::Description;
using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class GiftView : public Described<GiftView, UIContainerView> {
public:
    static void describe(Description<GiftView>& gift) {
        // The view is built from the piece "gift" of the pack "gifts". label is looked for under
        // its own name, ok under "btnOk", and ribbon may be missing and is then null.
        gift.asset("element", {"gifts", "gift"})
            .assets<&GiftView::label>()
            .asset<&GiftView::ok>({.name = "btnOk"})
            .asset<&GiftView::ribbon>({.isOptional = true});
    }

    std::shared_ptr<TextView> label;
    std::shared_ptr<UIButton> ok;
    std::shared_ptr<IDisplayElement> ribbon;

protected:
    void onInitialize() override { label->setText("ready"); }
};

/// Something that a layout does to a view.
class Wobble : public Described<Wobble, platform::Object, IComponent> {
public:
    Wobble(View& view, const platform::Record& params) : view(view), strength(params.get("strength").number()) {}

    // Only a reference, so the component must not be used after its view is gone.
    View& view;
    double strength;
};

// Settings with mutex 'class' choose the type of view for an element, those with 'effect' add a
// component. 'row' holds a button that has settings but no name, and 'gift' uses 'row' with a
// Wobble but without a class.
constexpr const char* gift = R"(
    <font name='f' fontName='title' size='20'/>
    <textField name='text' width='90' height='30' font='f'/>
    <container name='button'><children><child reference='text'/></children></container>
    <container name='row'><children>
        <child reference='button'><params type='ButtonComponent' mutex='class'/></child>
    </children></container>
    <container name='gift'><children>
        <child reference='text' name='label'/>
        <child reference='button' name='btnOk'>
            <params type='ButtonComponent' mutex='class'>
                <param name='txtLabel' type='string' value='ok'/>
                <param name='btnClickEvent' type='string' value='Gift_OPEN'/>
                <param name='btnClickData' type='string' value='{"coins":5,"of":["a"]}'/>
            </params>
            <params type='Wobble' mutex='effect'><param name='strength' type='number' value='3'/></params>
        </child>
        <child reference='row' name='row'><params mutex='effect' type='Wobble'/></child>
    </children></container>)";

class ViewAssetInjectorTest : public LayoutFixture {
protected:
    ViewAssetInjectorTest() {
        DisplayGlobalContext::setup(create<VitrelDisplayElementFactory>(), create<VitrelDisplayInputManagerFactory>(),
                                    nullptr);
        // Errors that nobody catches are marked as handled and counted, so a test can expect none
        // or exactly one.
        loop.uncaughtError.add([this](platform::UncaughtError& error) {
            error.isHandled = true;
            ++errors;
        });
    }
    ~ViewAssetInjectorTest() override {
        // The signal is static and outlives the fixture, while its listener holds a raw pointer to
        // views. It has to go before the members are destroyed.
        View::signalViewConstructed.removeAll();
        DisplayGlobalContext::tearDown();
    }

    // To be called before the first view that needs filling, since the injector hears only of
    // views constructed after the last line. Tests may map the keys to other classes afterwards.
    void startInjector(const std::string& symbols = gift) {
        writeLayout("gifts", symbols);
        startBuilder();
        components->mapKeyToClass<UIButton>("ButtonComponent");
        components->mapKeyToComponent<Wobble>("Wobble");
        views = create<ViewAssetInjector>(manager, builder, components);
        View::signalViewConstructed.add(platform::bound<&ViewAssetInjector::inject>(views.get()));
    }
    /// Until the pack has answered.
    void waitForGifts() { loop.advance(200); }

    std::shared_ptr<ViewComponentBuilderDirector> components = create<ViewComponentBuilderDirector>();
    std::shared_ptr<ViewAssetInjector> views;
    int errors = 0;
};

std::vector<std::string_view> orderOf(const platform::Class& viewClass) {
    std::vector<std::string_view> names;
    for (const AssetMetadata& member : AssetMetadata::of(viewClass))
        names.push_back(member.memberName());
    return names;
}

} // namespace

TEST(AssetMetadata, PutsParentsBeforeTheirChildren) {
    struct Family : Described<Family, View> {
        static void describe(Description<Family>& family) {
            // The element is described last, yet has to be made first, and a comes before b and c,
            // which name it as parent. Those two come out in reverse.
            family.assets<&Family::a>()
                .asset<&Family::b>({.parent = "a"})
                .asset<&Family::c>({.parent = "a"})
                .asset("element", {});
        }
        std::shared_ptr<IDisplayElement> a, b, c;
    };
    EXPECT_THAT(orderOf(platform::classOf<Family>()), ElementsAre("element", "a", "c", "b"));
}

TEST(AssetMetadata, RefusesMembersThatCannotBeMade) {
    struct Orphan : Described<Orphan, View> {
        static void describe(Description<Orphan>& orphan) { orphan.asset<&Orphan::a>({.parent = "lost"}); }
        std::shared_ptr<IDisplayElement> a;
    };
    struct Circle : Described<Circle, View> {
        static void describe(Description<Circle>& circle) {
            circle.asset<&Circle::a>({.parent = "b"}).asset<&Circle::b>({.parent = "a"});
        }
        std::shared_ptr<IDisplayElement> a, b;
    };
    struct Nameless : Described<Nameless, View> {
        // Says which pack to take from, but not which piece of it.
        static void describe(Description<Nameless>& nameless) { nameless.asset<&Nameless::a>({.library = "gifts"}); }
        std::shared_ptr<IDisplayElement> a;
    };
    // The classes are looked up outside EXPECT_THROW, so that step has to pass; it is
    // AssetMetadata::of() that refuses them.
    for (const auto* viewClass :
         {&platform::classOf<Orphan>(), &platform::classOf<Circle>(), &platform::classOf<Nameless>()})
        EXPECT_THROW(AssetMetadata::of(*viewClass), platform::Error) << viewClass->name();
}

TEST_F(ViewAssetInjectorTest, FillsAViewFromItsLayout) {
    startInjector();
    load("gifts");
    const auto view = create<GiftView>();
    ASSERT_TRUE(view->isReady());
    EXPECT_EQ(view->label->text(), "ready");
    EXPECT_EQ(view->label->parentView(), view.get());
    EXPECT_EQ(view->ribbon, nullptr);

    EXPECT_EQ(view->ok->element()->getChildElementByClass<ITextDisplayElement>()->text(), "ok");
    std::int64_t coins = 0;
    // The name of the event and its data come from btnClickEvent and btnClickData in the layout,
    // where coins is 5.
    view->bindEvent("Gift_OPEN", [&](IDataEvent& event) { coins = event.get("coins").integer(); });
    view->ok->onClick();
    EXPECT_EQ(coins, 5);
    EXPECT_EQ(errors, 0);
}

TEST_F(ViewAssetInjectorTest, StandsInForExtrasThatTheLayoutLacks) {
    struct Card : Described<Card, UIContainerView> {
        static void describe(Description<Card>& card) {
            card.asset("element", {"gifts", "row"}).extras<&Card::greeting, &Card::more, &Card::glitter>();
        }
        void onInitialize() override {
            greeting->setText("hello");
            more->setClickEvent("More");
            glitter->startAnimation("idle");
        }
        std::shared_ptr<TextView> greeting;
        std::shared_ptr<UIButton> more;
        std::shared_ptr<IAnimatedDisplayElement> glitter;
    };
    startInjector();
    load("gifts");
    const auto card = create<Card>();
    ASSERT_TRUE(card->isReady());
    EXPECT_FALSE(card->greeting->element()->parent()->isVisible());
}

TEST_F(ViewAssetInjectorTest, GivesViewsToWhatTheLayoutHasSettingsFor) {
    startInjector();
    load("gifts");
    const auto view = create<GiftView>();
    // These are label, ok and a view for 'row', which no member asks for but which has a Wobble in
    // the layout.
    ASSERT_EQ(view->numChildViews(), 3u);
    // Only the Wobble is a component; ButtonComponent chose the type of the view.
    ASSERT_EQ(view->ok->components().components().size(), 1u);
    EXPECT_EQ(static_cast<Wobble&>(*view->ok->components().components()[0]).strength, 3);
    // What has no name, too, and below the nearest view.
    const auto row = view->findChildViewByDisplayElementName("row");
    ASSERT_EQ(row->numChildViews(), 1u);
    EXPECT_TRUE(std::dynamic_pointer_cast<UIButton>(row->childViews()[0]));

    // Binding the same element a second time must add neither views nor components.
    components->bindElementChildren(*view->element(), *view);
    EXPECT_EQ(view->numChildViews(), 3u);
    EXPECT_EQ(view->ok->components().components().size(), 1u);
}

TEST_F(ViewAssetInjectorTest, LeavesOutViewsOfTheLayoutThatCannotBeMade) {
    struct Picky : Described<Picky, UIContainerView> {
        using Described::Described;
        // The button in 'row' contains a text and nothing called "lost", so a Picky made for it
        // cannot be completed. It is left out, and the view around it stays without children.
        static void describe(Description<Picky>& picky) { picky.asset<&Picky::label>({.name = "lost"}); }
        std::shared_ptr<TextView> label;
    };
    startInjector();
    components->mapKeyToClass<Picky>("ButtonComponent");
    load("gifts");
    const auto root = create<UIContainerView>(builder->build(AssetReference("gifts", "row")));
    components->bindElementChildren(*root->element(), *root);
    EXPECT_EQ(root->numChildViews(), 0u);
}

TEST_F(ViewAssetInjectorTest, HidesWhatNoFeatureHasBrought) {
    startInjector("<container name='bar'><children><child reference='gift' name='gift'>"
                  "<params type='GiftComponent' mutex='class'/></child></children></container>"
                  "<container name='gift'/>");
    load("gifts");
    // Builds a new bar each time, so the second answer does not depend on what the first one hid.
    const auto isGiftShown = [this] {
        const auto bar = create<UIContainerView>(builder->build(AssetReference("gifts", "bar")));
        components->bindElementChildren(*bar->element(), *bar);
        return bar->elementAsContainer()->getChildElementByName("gift")->isVisible();
    };
    // No class is mapped to GiftComponent yet, so its element is hidden; once there is one, it is
    // shown.
    EXPECT_FALSE(isGiftShown());
    components->mapKeyToClass<UIButton>("GiftComponent");
    EXPECT_TRUE(isGiftShown());
}

TEST_F(ViewAssetInjectorTest, HoldsThePacksOfAViewUntilItsEnd) {
    startInjector();
    // Both wait for the same pack and each has a hold of its own, so the pack stays loaded when
    // the first view ends and goes with the second.
    const auto first = create<GiftView>();
    const auto second = create<GiftView>();
    EXPECT_FALSE(first->isInitialized());
    waitForGifts();
    EXPECT_TRUE(first->isReady());
    EXPECT_TRUE(second->isReady());
    first->dispose();
    EXPECT_TRUE(pack("gifts").isLoaded());
    second->dispose();
    EXPECT_EQ(pack("gifts").retainCount(), 0u);
    EXPECT_EQ(pack("gifts").status(), AssetPackStatus::available);
}

TEST_F(ViewAssetInjectorTest, LoadsThePacksThatTheLayoutTakesPiecesFrom) {
    // 'gift' needs 'frame' from ui, which in turn needs 'ribbon' from art. Only 'unused' refers to
    // the library lost, which is not written here, so asking for it would be an error.
    writeLayout("ui",
                "<container name='frame'><children><child reference='ribbon' library='art'/></children></container>"
                "<container name='unused'><children><child reference='x' library='lost'/></children></container>");
    writeLayout("art", "<container name='ribbon'/>");
    startInjector("<container name='gift'><children><child reference='frame' library='ui' name='frame'/></children>"
                  "</container>");
    struct Framed : Described<Framed, UIContainerView> {
        static void describe(Description<Framed>& view) { view.asset("element", {"gifts", "gift"}); }
    };
    const auto view = create<Framed>();
    // Time for three packs, at the 200 ms that waitForGifts() gives to one.
    loop.advance(600);
    ASSERT_TRUE(view->isReady());
    EXPECT_TRUE(view->element()->getChildElementByName("frame"));
    EXPECT_EQ(pack("art").retainCount(), 1u);
    view->dispose();
    EXPECT_FALSE(pack("art").isLoaded());
    EXPECT_EQ(errors, 0);
}

TEST_F(ViewAssetInjectorTest, ForgetsAViewThatEndsBeforeItsPacksAreThere) {
    startInjector();
    const auto disposed = create<GiftView>();
    disposed->dispose();
    // The view is not kept, so it can end here without dispose(). If the injector held on to it,
    // it would be filled later and the pack would still have a hold at the end.
    create<GiftView>();
    waitForGifts();
    EXPECT_EQ(disposed->label, nullptr);
    EXPECT_EQ(pack("gifts").retainCount(), 0u);
    EXPECT_EQ(errors, 0);
}

TEST_F(ViewAssetInjectorTest, EndsAViewThatCannotBeMadeWhole) {
    // Two things are wrong: label is a plain container where a TextView is needed, and btnOk is
    // missing. Both are logged, not just the first, and create() gives back a view that is already
    // disposed.
    startInjector("<container name='gift'><children><child reference='gift2' name='label'/></children></container>"
                  "<container name='gift2'/>");
    load("gifts");
    // The pack was loaded before the view came, so its count is compared with the one from then
    // and not with zero.
    const std::uint32_t holds = pack("gifts").retainCount();
    const auto view = create<GiftView>();
    EXPECT_TRUE(view->isDisposed());
    EXPECT_EQ(pack("gifts").retainCount(), holds);
    EXPECT_THAT(log.lines,
                Contains(AllOf(HasSubstr("could not find child DisplayObject with name btnOk for metadata ok"),
                               HasSubstr("name=\"label\""))));
    EXPECT_THAT(log.lines, Contains(HasSubstr("which the member label of GiftView needs")));
    EXPECT_EQ(log.lines.back(), "Target = [class GiftView] Not all components were set up");
}

TEST_F(ViewAssetInjectorTest, ReportsAPackThatFails) {
    startInjector();
    // Has to follow startInjector(), which writes the layout. The pack is known by then, so the
    // failure shows while it loads and not in create().
    std::filesystem::remove(application / "gifts-all.pak");
    const auto view = create<GiftView>();
    waitForGifts();
    EXPECT_TRUE(view->isDisposed());
    EXPECT_EQ(errors, 1);
    EXPECT_THAT(log.lines, Contains("Target = [class GiftView] Error while loading package : gifts"));
    EXPECT_EQ(pack("gifts").retainCount(), 0u);
}

TEST_F(ViewAssetInjectorTest, TellsTheCreatorOfWhatDoesNotExist) {
    // Goes without startInjector(), which would write the layout for gifts. A pack that is not
    // known is thrown at whoever creates the view, while a view that describes no assets is
    // initialized as usual.
    startBuilder();
    views = create<ViewAssetInjector>(manager, builder, components);
    View::signalViewConstructed.add(platform::bound<&ViewAssetInjector::inject>(views.get()));
    EXPECT_THROW(create<GiftView>(), platform::Error);
    EXPECT_TRUE(create<View>()->isInitialized());
}

TEST_F(ViewAssetInjectorTest, LetsAViewChooseWhatItIsMadeOf) {
    struct Shelf : Described<Shelf, UIContainerView> {
        static void describe(Description<Shelf>& shelf) {
            // The reference names a property, which is read after the constructor has set it. A
            // part added by hand is made but gets no parent; a manual one is left to the view,
            // whose constructor makes it here.
            shelf.property<&Shelf::_wanted>("wanted")
                .asset<&Shelf::chosen>({.reference = "wanted", .isAddedByHand = true})
                .asset<&Shelf::own>({.isManual = true});
        }
        explicit Shelf(std::string name) : own(create<View>()), _wanted(create<AssetReference>("gifts", name)) {}
        std::shared_ptr<UIView> chosen;
        std::shared_ptr<View> own;

    private:
        std::shared_ptr<AssetReference> _wanted;
    };
    startInjector();
    load("gifts");
    const auto shelf = create<Shelf>("row");
    ASSERT_TRUE(shelf->isReady());
    EXPECT_EQ(shelf->chosen->element()->description()->name, "row");
    EXPECT_EQ(shelf->chosen->parentView(), nullptr);
    EXPECT_EQ(shelf->numChildViews(), 0u);
    EXPECT_TRUE(create<Shelf>("lost")->isDisposed());
}

TEST_F(ViewAssetInjectorTest, FillsAViewThatIsMadeAroundAnElement) {
    struct Row : Described<Row, View> {
        using Described::Described;
        // The element is handed to the constructor, so no asset is described for it, and the
        // button is looked for inside it.
        static void describe(Description<Row>& row) { row.asset<&Row::button>({.parent = "element"}); }
        std::shared_ptr<UIButton> button;
    };
    startInjector();
    load("gifts");
    const auto row = create<Row>(builder->build(AssetReference("gifts", "row")));
    // The child has no name of its own in 'row'; this is the name of the piece it refers to.
    EXPECT_EQ(row->button->element()->description()->name, "button");
    EXPECT_EQ(row->numChildViews(), 1u);
}

TEST_F(ViewAssetInjectorTest, NamesATypeThatCannotBeMade) {
    struct Wrong : Described<Wrong, View> {
        static void describe(Description<Wrong>& wrong) { wrong.assets<&Wrong::model>(); }
        std::shared_ptr<platform::Record> model;
    };
    startInjector();
    // A Record is neither a view nor an element. This comes out when the view is to be filled,
    // with no pack loaded.
    EXPECT_TRUE(create<Wrong>()->isDisposed());
    EXPECT_THAT(log.lines.back(), HasSubstr("Requesting an instance builders for Record that does not have a one"));
}
