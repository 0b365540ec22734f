/*
 * Checks what the reader makes of library XML, above all of values that are missing, malformed or
 * doubled. Each test hands a few elements to readLibrary and looks at the descriptions that come
 * out; the helpers placed and state wrap a fragment in the container it needs. Many of the
 * expected numbers are defaults, and these differ from one element to the next. The times in
 * states and tweens are given in frames and come out in seconds.
 */
#include "platform/runtime/Error.h"
#include "sorbel/LogRecorder.h"
#include "sorbel/display/layout/Library.h"

#include <gmock/gmock.h>

#include <numbers>

using namespace sorbel;
using platform::Rect;
using testing::ElementsAre;

namespace {

/// How a container places its only child.
std::shared_ptr<const DisplayElementChildDescription> placed(const std::string& content,
                                                             const std::string& attributes = "") {
    // The attributes go onto the child element itself and the content inside it.
    const auto library = readLibrary("<container name='panel'><children><child " + attributes + ">" + content +
                                     "</child></children></container>");
    return symbol<DisplayElementContainerDescription>(library, "panel")->children.at(0);
}

/// A state of a container in a library that also has these tweens.
std::shared_ptr<const DisplayStateDescription> state(const std::string& content, const std::string& tweens = "") {
    const auto library = readLibrary("<container name='panel'><states>" + content + "</states></container>" + tweens);
    // Looks the state up as intro, so the content has to use that name.
    return symbol<DisplayElementContainerDescription>(library, "panel")->displayState("intro");
}

} // namespace

TEST(DisplayLibraryDescription, TellsOfWhatItCannotUseAndReadsOn) {
    LogRecorder log;
    const auto library = readLibrary("<container name='a' width='10'/><sound name='b'/><container name='a' width='20'/>"
                                     "<container name='c' width='12px' height=' 0x10 '/>");
    EXPECT_THAT(log.lines, ElementsAre("Unknown description type sound in library demo",
                                       "Multiple descriptions with name a in demo library"));
    // Of two symbols with the same name the later one wins, and the log tells of it. An unknown
    // type is skipped, and reading goes on behind it.
    EXPECT_EQ(library.element("a")->box.width, 20);
    EXPECT_EQ(library.element("b"), nullptr);
    // A box takes whole numbers only: 12px isn't one and becomes 0, while 0x10 is read as
    // hexadecimal 16, spaces around it included. A number in params is more lenient and reads 12px
    // as 12.
    EXPECT_EQ(library.element("c")->box, (Rect{0, 0, 0, 16}));
}

TEST(DisplayLibraryDescription, RefusesAnImageWithoutATexture) {
    EXPECT_THROW(readLibrary("<image name='bg'/>"), platform::Error);
}

TEST(DisplayLibraryDescription, ReadsWhatAnImageStretches) {
    const auto library = readLibrary("<image name='bg' width='100' height='60'><texture name='paper'/>"
                                     "<nineSlice left='20' top='10' width='60' height='40'/></image>");
    const auto image = symbol<ImageDisplayElementDescription>(library, "bg");
    EXPECT_EQ(image->texture, "paper");
    // region takes the column first and then the row. The right column starts at 20 + 60 = 80 and
    // has 100 - 80 = 20 left; the bottom row starts at 10 + 40 = 50 and has 10 left.
    EXPECT_EQ(image->nineSliceData->region(2, 0), (Rect{80, 0, 20, 10}));
    EXPECT_EQ(image->nineSliceData->region(0, 2), (Rect{0, 50, 20, 10}));
}

TEST(DisplayLibraryDescription, FindsTheFontsAndTweensThatStandBehindTheirUse) {
    // The font stands behind the text field that uses it, so references can't be resolved while
    // the elements are read one after the other.
    const auto library = readLibrary("<textField name='t' font='f' color='#0000FF' textString='ok'/>"
                                     "<font name='f' fontName='title' size='24'/>");
    const auto text = symbol<TextFieldDisplayElementDescription>(library, "t");
    EXPECT_EQ(text->font->fontName, "title");
    EXPECT_EQ(text->color, 255u);
}

TEST(DisplayLibraryDescription, ReadsFlipbooks) {
    const auto library = readLibrary("<flipbook name='f' fps='0'><sequences><sequence label='up'>"
                                     "<frame reference='a' duration='0'/><frame reference='b' duration='3'/>"
                                     "</sequence></sequences></flipbook>");
    const auto flipbook = symbol<FlipbookElementDescription>(library, "f");
    // A frame rate or duration of 0 is raised to 1, so each frame takes some time and a division
    // by the rate works.
    EXPECT_EQ(flipbook->fps, 1u);
    const auto& frames = flipbook->sequences.at(0).frames;
    EXPECT_EQ(frames.at(0).duration, 1u);
    EXPECT_EQ(frames.at(1).duration, 3u);
    // A frame that names no library belongs to the one it is written in, as a child does.
    EXPECT_EQ(frames.at(1).library, "demo");
}

TEST(DisplayElementChildDescription, ReadsHowAChildStands) {
    const auto plain = placed("");
    EXPECT_EQ(plain->placement.scaleX, 1);
    EXPECT_EQ(plain->placement.alpha, 1);
    EXPECT_TRUE(plain->isVisible);
    EXPECT_TRUE(plain->blendMode.isAuto());
    EXPECT_EQ(plain->library, "demo");

    // The matrix is taken apart into rotation and scale: (a, b) = (0, 1) points a quarter turn
    // round and has length 1, hence pi / 2 and a scale of 1.
    const auto turned = placed("<transform a='0' b='1' c='-1' d='0' x='5' y='6'/><color alpha='0.5'/>", "library='ui'");
    EXPECT_DOUBLE_EQ(turned->placement.rotation, std::numbers::pi / 2);
    EXPECT_DOUBLE_EQ(turned->placement.scaleX, 1);
    EXPECT_DOUBLE_EQ(turned->placement.scaleY, 1);
    EXPECT_EQ(turned->placement.x, 5);
    EXPECT_EQ(turned->placement.alpha, 0.5);
    EXPECT_EQ(turned->library, "ui");

    // Without a transform the scale is 1, but a transform that leaves out a to d has them as 0,
    // and so the scale is 0.
    EXPECT_EQ(placed("<transform x='5' y='6'/>")->placement.scaleX, 0);
    EXPECT_EQ(placed("<color alpha='abc'/>")->placement.alpha, 1);
    // A visible element without a value keeps the child visible; it takes a value such as off to
    // hide it.
    EXPECT_FALSE(placed("<visible value='off'/>")->isVisible);
    EXPECT_TRUE(placed("<visible/>")->isVisible);
}

TEST(DisplayElementChildDescription, KeepsTheFirstGroupOfSettingsForEachPurpose) {
    const auto child =
        placed("<params type='A' mutex='class'>"
               "<param name='width' type='number' value='12px'/>"
               "<param name='count' type='int' value='-3.7'/>"
               "<param name='single' type='boolean' value='Yes'/>"
               "<param name='label' type='string' value='ok'/>"
               "<param name='label' type='string' value='later'/>"
               "<param name='tint' type='colour' value='red'/></params>"
               "<params type='B' mutex='class'/>"
               "<params mutex='blendMode'><param name='blendMode' type='string' value='screen'/></params>"
               "<params type='C' mutex='alignment'/>");
    // Four groups are given and two are left: B is dropped because A already has the purpose
    // class, and the blendMode group goes into the child's blendMode.
    ASSERT_EQ(child->paramsGroups.size(), 2u);
    EXPECT_EQ(child->blendMode.name(), "screen");
    EXPECT_EQ(child->paramsGroup("alignment")->paramsType, "C");
    EXPECT_EQ(child->paramsGroup("other"), nullptr);
    const auto& params = *child->paramsGroup("class")->params;
    EXPECT_EQ(params.get("width"), platform::Value(12.0));
    // Cut towards zero, not rounded: -3.7 gives -3.
    EXPECT_EQ(params.get("count"), platform::Value(-3));
    EXPECT_EQ(params.get("single"), platform::Value(true));
    // Within a group it is the other way round than between groups: the last value for a name
    // wins.
    EXPECT_EQ(params.get("label"), platform::Value("later"));
    // A param of an unknown type keeps its name but has no value, so has and get have to be told
    // apart.
    EXPECT_TRUE(params.has("tint"));
    EXPECT_TRUE(params.get("tint").isNone());
}

TEST(DisplayStateDescription, CountsInSecondsByItsOwnFrameRate) {
    // 30 frames take 0.5 s at 60 frames per second, which is also what a missing, unreadable, zero
    // or negative rate falls back to. At 15 they take 2 s.
    const std::pair<const char*, double> starts[] = {{"", 0.5},        {"fps='60'", 0.5}, {"fps='abc'", 0.5},
                                                     {"fps='0'", 0.5}, {"fps='-1'", 0.5}, {"fps='15'", 2}};
    for (const auto& [fps, start] : starts) {
        const auto described =
            state("<state name='intro' " + std::string(fps) + "><particle target='p' startFrame='30'/></state>");
        EXPECT_EQ(described->particleReferences.at(0).startTime, start) << fps;
    }
}

TEST(DisplayStateDescription, PlacesAChildOnlyWhenItSaysSince) {
    const auto described = state("<state name='intro'><static target='a' visible='0'/>"
                                 "<static target='a' startFrame='0' x='7'/></state>");
    // The first reference gives neither a start frame nor a position, so its placement is empty
    // and has to be checked before use. It can still hide its target.
    EXPECT_FALSE(described->staticReferences.at(0).placement);
    EXPECT_FALSE(described->staticReferences.at(0).isVisible);
    const Placement& placement = *described->staticReferences.at(1).placement;
    EXPECT_EQ(placement.x, 7);
    // Unlike in a child's transform, a scale that isn't given is 1 here.
    EXPECT_EQ(placement.scaleX, 1);
    EXPECT_EQ(placement.scaleY, 1);
}

TEST(DisplayStateDescription, GivesEachTweenItsOwnAnimation) {
    LogRecorder log;
    const auto described = state("<state name='intro'><tween reference='slide' target='a'/>"
                                 "<tween reference='fade' target='a'/><tween reference='lost' target='a'/></state>",
                                 "<tween name='slide'/><tween name='fade'/>");
    EXPECT_EQ(described->tweenAnimationReferences.at(0).animation->name, "slide");
    EXPECT_EQ(described->tweenAnimationReferences.at(1).animation->name, "fade");
    // A reference to an unknown tween stays in the list with a null animation, so the others keep
    // their places and a reader has to check for null.
    EXPECT_EQ(described->tweenAnimationReferences.at(2).animation, nullptr);
    EXPECT_THAT(log.lines, ElementsAre("No animation found for name lost in library demo"));
}

TEST(TweenAnimationDescription, TakesAsLongAsItsLongestProperty) {
    const auto library = readLibrary(
        "<tween name='slide'><property type='x'><keyframe value='5' duration='10'/>"
        "<bezierKeyframe value='1, 2,,3' duration='20'/></property>"
        "<property type='y'><pause duration='15'/><bezierKeyframe/></property></tween><tween name='still'/>");
    const auto tween = library.tween("slide");
    // The keyframes of x add up to 10 + 20 = 30 frames, those of y to 15, as the bezierKeyframe
    // without a duration adds nothing. At 60 frames per second that is 0.5 s and 0.25 s, and the
    // tween takes the longer one.
    EXPECT_DOUBLE_EQ(tween->duration(), 0.5);
    EXPECT_DOUBLE_EQ(tween->properties.at(1).duration(), 0.25);
    EXPECT_THAT(tween->properties.at(0).keyframes.at(0).path, ElementsAre(5));
    // The empty entry between the two commas is skipped and doesn't become a 0.
    EXPECT_THAT(tween->properties.at(0).keyframes.at(1).path, ElementsAre(1, 2, 3));
    EXPECT_THAT(tween->properties.at(1).keyframes.at(0).path, ElementsAre());
    // Without properties there is no longest one, and the duration is 0.
    EXPECT_EQ(library.tween("still")->duration(), 0);
}
