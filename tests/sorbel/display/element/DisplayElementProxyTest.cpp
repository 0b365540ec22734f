/*
 * Checks that DisplayElementProxy remembers what is set on it and that copyPropertiesToElement
 * then applies it to a real element. Elements from the factory, or a container over a sprite with
 * a blueprint, serve as targets. What a target lacks shows up as lines in a LogRecorder.
 */
#include "sorbel/display/element/DisplayElementProxy.h"

#include "sorbel/LogRecorder.h"
#include "sorbel/display/element/VitrelDisplayElementContainer.h"
#include "sorbel/display/element/VitrelDisplayElementFactory.h"
#include "sorbel/display/layout/Library.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace sorbel;
using platform::create;
using testing::ElementsAre;

TEST(DisplayElementProxy, SetsOnTheRealElementWhatWasSetOnIt) {
    const auto proxy = create<DisplayElementProxy>();
    // Before it is set, a number reads as NaN, which equals nothing, not even itself, so isnan is
    // needed here.
    EXPECT_TRUE(std::isnan(proxy->x()));
    EXPECT_FALSE(proxy->isVisible());
    proxy->setName("title");
    proxy->setX(5);
    // The last value of a property wins, while appended texts add up: 5 then 7 leaves 7, "b" then
    // "c" leaves "bc".
    proxy->setX(7);
    proxy->setScale(2);
    proxy->appendText("b");
    proxy->appendText("c");
    EXPECT_EQ(proxy->x(), 7);
    EXPECT_EQ(proxy->text(), "bc");

    const auto text = VitrelDisplayElementFactory().createTextDisplayElement();
    proxy->copyPropertiesToElement(*text);
    EXPECT_EQ(text->name(), "title");
    EXPECT_EQ(text->x(), 7);
    EXPECT_EQ(text->scaleY(), 2);
    EXPECT_EQ(text->text(), "bc");
}

TEST(DisplayElementProxy, SkipsWhatTheRealElementDoesNotHave) {
    const auto proxy = create<DisplayElementProxy>();
    proxy->setName("box");
    proxy->setText("hello");
    proxy->setClipRect(platform::Rect{0, 0, 5, 5});
    proxy->setTextWithParameters("hello", nullptr);
    proxy->setAlpha(0.5);
    LogRecorder log;
    // A filled element has neither text nor clip rectangle. Each such property costs one log line
    // and doesn't stop the rest, so alpha still arrives.
    const auto box = VitrelDisplayElementFactory().createFilledDisplayElement();
    proxy->copyPropertiesToElement(*box);
    EXPECT_EQ(box->alpha(), 0.5);
    EXPECT_THAT(log.lines,
                ElementsAre("box does not support the property text", "box does not support the property clipRect",
                            "box does not support the property setTextWithParameters"));
}

TEST(DisplayElementProxy, PlaysTheLastDisplayStateThatWasAskedFor) {
    const auto library = readLibrary("<container name='panel'><states><state name='idle'/></states></container>");
    const auto sprite = create<platform::Sprite>();
    sprite->setBlueprint(library.element("panel"));
    const auto container = create<VitrelDisplayElementContainer>(sprite);

    const auto proxy = create<DisplayElementProxy>();
    // The panel has no state "intro". It is replaced by "idle" before the copy, so only the later
    // request matters.
    proxy->playDisplayState("intro");
    proxy->playDisplayState("idle");
    proxy->copyPropertiesToElement(*container);
    EXPECT_TRUE(container->isTickable());

    // The proxy's stop must replace the remembered "idle". The container is stopped directly too,
    // so that the copy after it would show by a tickable container if "idle" were started again.
    proxy->stopCurrentDisplayState();
    container->stopCurrentDisplayState();
    proxy->copyPropertiesToElement(*container);
    EXPECT_FALSE(container->isTickable());
}

TEST(DisplayElementProxy, WarnsOfWhatOnlyARealElementCanDo) {
    LogRecorder log;
    const auto proxy = create<DisplayElementProxy>();
    // Asking for a child index logs a line and answers 0. The comparison is quietly false, even
    // with the proxy itself, as the single log line shows.
    EXPECT_EQ(proxy->getChildIndex(*proxy), 0);
    EXPECT_FALSE(proxy->equals(*proxy));
    EXPECT_THAT(log.lines,
                ElementsAre("This is an [class IDisplayElementProxy]. getChildIndex() method not supported."));
}
