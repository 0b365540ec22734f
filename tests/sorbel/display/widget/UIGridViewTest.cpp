/*
 * Checks where a grid puts its entries and what happens when entries leave, are disposed or are
 * not yet initialised. One test drives UIGridManager alone; the others add views to a UIGridView
 * and mostly compare placesOf(), the positions of the entries in index order. Settings come from a
 * GridDescription or from the params of a layout symbol. Two tests clear
 * View::signalViewConstructed so that new views stay uninitialised, because an entry counts and
 * gets its place only once it is initialised.
 */
#include "sorbel/display/widget/UIGridView.h"

#include "sorbel/display/widget/WidgetFixture.h"

#include <gmock/gmock.h>

using namespace sorbel;
using platform::create;
using platform::Point;
using testing::ElementsAre;

namespace {

class UIGridViewTest : public WidgetFixture {
protected:
    UIGridViewTest() {
        // Writes a container whose first child carries the GridComponent settings. Further params
        // blocks, such as a size limit, go into more and end up beside them on the same child.
        const auto grid = [](const char* name, const char* settings, const char* more = "") {
            return fmt::format("<container name='{}'><children><child reference='empty'><params type='GridComponent' "
                               "mutex='class'>{}</params>{}</child></children></container>",
                               name, settings, more);
        };
        startLayout("<container name='empty'/>" +
                    grid("columns", "<param name='gridEntriesPerStack' type='number' value='3'/>"
                                    "<param name='vListRelativeEntryMargin' type='number' value='1'/>"
                                    "<param name='gridRelativeStackHorizontalMargin' type='number' value='1'/>"
                                    "<param name='gridAbsoluteStackHorizontalMargin' type='number' value='5'/>") +
                    grid("limited",
                         "<param name='vListRelativeEntryMargin' type='number' value='1'/>"
                         "<param name='gridRelativeStackHorizontalMargin' type='number' value='1'/>",
                         "<params type='Size' mutex='sizeAllocation'>"
                         "<param name='maxHeight' type='number' value='100'/></params>"));
    }

    // left moves the drawing inside the entry, not the entry itself, which gives an entry whose
    // picture starts away from its origin.
    std::shared_ptr<View> makeEntry(double width = 100, double height = 40, double left = 0) {
        const auto box = DisplayGlobalContext::elementFactory().createFilledDisplayElement(width, height);
        box->setX(left);
        const auto element = makeContainer();
        element->addChild(*box);
        return create<View>(element);
    }
    static std::vector<Point> placesOf(const UIGridView& grid) {
        std::vector<Point> places;
        for (std::size_t index = 0; index < grid.numEntries(); ++index) {
            const auto element = grid.getEntryByIndex(index)->element();
            places.push_back({element->x(), element->y()});
        }
        return places;
    }
};

} // namespace

TEST_F(UIGridViewTest, PutsEntriesInARow) {
    struct Case {
        double spacing;
        double left;
        std::vector<double> places;
    };
    // With a spacing of 1 the step is 100 + 10 = 110, and a drawing that starts at -50 does not
    // change it. With 1.5 the step is 235, which equals 100 * 1.5 * 1.5 + 10.
    for (const Case& expected : {Case{1, 0, {0, 110, 220}}, Case{1, -50, {0, 110, 220}}, Case{1.5, 0, {0, 235, 470}}}) {
        UIGridManager manager({{.entrySpacing = expected.spacing, .entryMargin = 10}, {}});
        for (const double place : expected.places) {
            const auto entry = makeEntry(100, 40, expected.left);
            manager.placeEntry(*entry);
            EXPECT_DOUBLE_EQ(entry->element()->x(), place);
        }
    }
}

TEST_F(UIGridViewTest, SurvivesAnEntryThatShowsNothing) {
    const auto grid = create<UIGridView>(makeContainer(), GridDescription::horizontal(10));
    for (const double width : {100.0, 0.0, 100.0})
        grid->addEntry(makeEntry(width, width));
    // The empty entry adds no width, just its margin: the second place is 100 + 10 = 110 and the
    // third 110 + 0 + 10 = 120.
    EXPECT_THAT(placesOf(*grid), ElementsAre(Point{0, 0}, Point{110, 0}, Point{120, 0}));
}

TEST_F(UIGridViewTest, AlignsItsEntriesAroundItself) {
    const auto grid = create<UIGridView>(makeContainer(), GridDescription::horizontal(10), Point{0.5, 0});
    for (int count = 0; count < 3; ++count)
        grid->addEntry(makeEntry());
    // The grid shifts its first child by half of 220, the place of the last entry, and not by half
    // of the 320 that the three cover. That child outlasts the entries and goes back to 0 without
    // them.
    EXPECT_EQ(grid->elementAsContainer()->getChildElementAt(0)->x(), -110);
    grid->removeAllEntries();
    EXPECT_EQ(grid->elementAsContainer()->getChildElementAt(0)->x(), 0);
}

TEST_F(UIGridViewTest, StartsStacksAsTheLayoutSays) {
    struct Case {
        const char* symbol;
        std::vector<Point> places;
    };
    // "columns" starts a new stack after three entries, at 60 + 5 = 65. "limited" names no count
    // but a maxHeight of 100: two entries take 80 and a third would need 120, so it begins the
    // next stack at 60.
    for (const Case& expected : {Case{"columns", {{0, 0}, {0, 40}, {0, 80}, {65, 0}}},
                                 Case{"limited", {{0, 0}, {0, 40}, {60, 0}, {60, 40}}}}) {
        const auto grid = makeFirstChildOf<UIGridView>(expected.symbol);
        for (int count = 0; count < 4; ++count)
            grid->addEntry(makeEntry(60, 40));
        EXPECT_EQ(placesOf(*grid), expected.places) << expected.symbol;
    }
}

TEST_F(UIGridViewTest, ClosesTheGapOfAnEntryThatLeaves) {
    const auto grid = create<UIGridView>(makeContainer(), GridDescription::horizontal());
    for (int count = 0; count < 4; ++count)
        grid->addEntry(makeEntry());
    const auto removed = grid->getEntryByIndex(1);
    grid->removeEntryAtIndex(1);
    EXPECT_EQ(removed->element()->parent(), nullptr);
    // Removal by default detaches the entry but leaves it usable for whoever still holds it.
    EXPECT_FALSE(removed->isDisposed());
    grid->getEntryByIndex(0)->dispose();
    // The disposed entry still takes up index 0 at this point, so index 2 means the last of three.
    // Afterwards a single entry is left, moved up to 0.
    grid->removeEntryAtIndex(2);
    EXPECT_THAT(placesOf(*grid), ElementsAre(Point{0, 0}));
    const auto last = grid->getEntryByIndex(0);
    grid->removeAllEntries(UIGridView::Removed::dispose);
    EXPECT_TRUE(last->isDisposed());
    // Asking an empty grid for an entry yields null.
    EXPECT_EQ(grid->getEntryByIndex(0), nullptr);
}

TEST_F(UIGridViewTest, PlacesWhatWasAddedEarly) {
    View::signalViewConstructed.removeAll();
    const auto grid = create<UIGridView>(makeContainer(), GridDescription::horizontal());
    const auto late = makeEntry();
    grid->addEntry(late);
    for (int count = 0; count < 2; ++count) {
        const auto entry = makeEntry();
        entry->initialize();
        grid->addEntry(entry);
    }
    grid->initialize();
    EXPECT_THAT(placesOf(*grid), ElementsAre(Point{0, 0}, Point{100, 0}));
    late->initialize();
    // The late entry was added first but joins at the end, behind those that were ready sooner.
    EXPECT_THAT(placesOf(*grid), ElementsAre(Point{0, 0}, Point{100, 0}, Point{200, 0}));
    EXPECT_EQ(grid->getEntryByIndex(2), late);
}

TEST_F(UIGridViewTest, RemovesWhatStillLoads) {
    View::signalViewConstructed.removeAll();
    const auto grid = create<UIGridView>(makeContainer(), GridDescription::horizontal());
    grid->initialize();
    const std::shared_ptr<View> entries[] = {makeEntry(), makeEntry()};
    grid->addEntry(entries[0]);
    // The entry is still waiting here, so this has to cancel the wait as well. Otherwise the
    // entry, added again below, could count twice once it is initialised.
    grid->removeAllEntries();
    for (const auto& entry : entries)
        grid->addEntry(entry);
    entries[0]->initialize();
    EXPECT_EQ(grid->numEntries(), 1);
    grid->removeAllEntries();
    // Initialising an entry after its removal must not bring it back into the grid.
    entries[1]->initialize();
    EXPECT_EQ(grid->numEntries(), 0);
    EXPECT_EQ(entries[1]->element()->parent(), nullptr);

    const auto unwanted = makeEntry();
    grid->addEntry(unwanted);
    // Disposal also reaches an entry that was waiting and never had a place.
    grid->removeAllEntries(UIGridView::Removed::dispose);
    EXPECT_TRUE(unwanted->isDisposed());
}
