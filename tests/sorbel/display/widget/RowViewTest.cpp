/*
 * Checks how a row spreads its visible buttons, shrinks on narrow screens and gives its labels one
 * common font size. The fixture writes a layout whose "dialog" and "bar" place the same three
 * buttons with different RowComponent settings, and makes the row from "dialog" first. The row
 * arranges itself in onTick(), so the tests tick it after a change; places() does that itself
 * before it reads.
 */
#include "sorbel/display/widget/RowView.h"

#include "sorbel/display/widget/WidgetFixture.h"

#include <gmock/gmock.h>

using namespace sorbel;
using testing::ElementsAre;

namespace {

/// Three buttons of 100, 200 and 100.
class RowViewTest : public WidgetFixture {
protected:
    RowViewTest() {
        startLayout("<flipbook name='face100' width='100' height='50' fps='1'><sequences><sequence label='up'>"
                    "<frame reference='box' duration='1'/></sequence></sequences></flipbook>"
                    "<font name='f' fontName='letters' size='20'/>"
                    "<textField name='text' width='80' height='30' font='f'/>"
                    "<container name='button'><children><child reference='face100'/>"
                    "<child reference='text' name='label'/></children></container>"
                    "<container name='buttons'><children><child reference='button' name='first'/>"
                    "<child reference='button' name='second'><transform a='2' b='0' c='0' d='1' x='0' y='0'/></child>"
                    "<child reference='button' name='third'/></children></container>"
                    "<container name='dialog'><children><child reference='buttons'>"
                    "<params type='RowComponent' mutex='class'><param name='rowGap' type='number' value='10'/>"
                    "<param name='rowAlignment' type='number' value='0.5'/></params></child></children></container>"
                    "<container name='bar'><children><child reference='buttons'>"
                    "<params type='RowComponent' mutex='class'><param name='rowKeepsFree' type='number' value='100'/>"
                    "</params></child></children></container>");
        row = makeFirstChildOf<RowView>("dialog");
    }

    std::vector<double> places() {
        row->onTick(16);
        std::vector<double> xs;
        // Hidden buttons are left out, so the result can be shorter than three.
        for (const char* name : {"first", "second", "third"})
            if (const auto button = row->element()->getChildElementByName(name); button->isVisible())
                xs.push_back(button->x());
        return xs;
    }

    std::shared_ptr<RowView> row;
};

} // namespace

TEST_F(RowViewTest, ThoseThatShowCloseRanksAboutTheMiddle) {
    // Each x is the middle of a button. With gaps of 10 the row is 100 + 10 + 200 + 10 + 100 = 420
    // wide and starts at -210, so the middles are at -160, 0 and 160.
    EXPECT_THAT(places(), ElementsAre(-160, 0, 160));
    row->element()->getChildElementByName("first")->setVisible(false);
    // The remaining 200 + 10 + 100 = 310 start at -155, which puts the middles at -55 and 105.
    EXPECT_THAT(places(), ElementsAre(-55, 105));
    row->element()->getChildElementByName("second")->setVisible(false);
    EXPECT_THAT(places(), ElementsAre(0));
}

TEST_F(RowViewTest, IsSmallerWhereTheScreenIsNarrow) {
    row = makeFirstChildOf<RowView>("bar");
    // The buttons take 400 and 100 is kept free. A width of 300 leaves 200, hence the scale of
    // 0.5; 500 just fits, and 1000 does not enlarge the row.
    for (const auto& [width, scale] : {std::pair{300, 0.5}, {500, 1.0}, {1000, 1.0}}) {
        row->setViewport({0, 0, static_cast<double>(width), 100});
        // The scale is set on the row itself, so the places inside it stay the same.
        EXPECT_THAT(places(), ElementsAre(50, 200, 350));
        EXPECT_EQ(row->element()->scaleX(), scale) << width;
    }
}

TEST_F(RowViewTest, LabelsShareTheSizeOfTheLongest) {
    std::vector<platform::TextField*> fields;
    for (const auto& text : row->element()->getChildrenElementsByClass<ITextDisplayElement>(Search::descendants))
        fields.push_back(static_cast<platform::TextField*>(
            std::dynamic_pointer_cast<VitrelTextElement>(text)->displayObject().get()));
    // Stops the test on a wrong count, since the lines below index three fields.
    ASSERT_EQ(fields.size(), 3);
    const double drawn = fields[0]->fontSize();
    fields[1]->setText("much too long for its button");
    row->onTick(16);
    // The long text of the second label shrinks the first one too, although the first has not
    // changed.
    EXPECT_LT(fields[0]->fontSize(), drawn);
    EXPECT_EQ(fields[0]->fontSize(), fields[1]->fontSize());
    fields[1]->setText("no");
    // That one is about to come up.
    fields[2]->setScaleX(0.5);
    fields[2]->setScaleY(0.5);
    row->onTick(16);
    // With the long text gone the size returns to the drawn one, and the half-scaled third label
    // does not pull it down.
    EXPECT_EQ(fields[0]->fontSize(), drawn);
}
